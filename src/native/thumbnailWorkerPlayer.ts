import type { ThumbnailReader } from "../../engine/thumbnails/thumbnailReader.ts";
import { EngineWorker } from "../../engine/worker/engineWorker.ts";
import { localContentOf } from "../platform/files/localFiles.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { Notifier } from "../platform/notifier.ts";
import { appFiles } from "./appFiles.ts";

/** A picture at a time of a file, or one up to `withinSec` later. */
export interface WantedThumbnail {
	path: string;
	timeSec: number;
	withinSec: number;
}

interface Thumbnail {
	content: string;
	timeSec: number;
	withinSec: number;
	image: ImageBitmap;
}

/** As large as the tallest strip shows them. */
const thumbnailPixels = devicePixelRatio > 1 ? 100 : 50;
const mostThumbnails = 300;
const mostReading = 2;
/** A file that failed this often is left alone until it is asked for anew. */
const mostFailures = 5;
/** Pictures that nobody wants to see are kept for so long. */
const restMs = 20_000;

/**
 * Small pictures of the app's videos and photos. It reads what is wanted now, the most
 * wanted first, and tells its listeners when there are more.
 */
class ThumbnailWorkerPlayer extends Notifier {
	/** It keeps files and decoders open, which the editor may need as soon as it rests. */
	#reader = new EngineWorker<ThumbnailReader>(
		() =>
			new Worker(new URL("../../engine/thumbnails/main.ts", import.meta.url), {
				type: "module",
				name: "thumbnails",
			}),
		appFiles,
		{ restAfterSec: restMs / 1000 },
	);
	/** By content and time, the one used last at the end. */
	#thumbnails = new Map<string, Thumbnail>();
	#wanted = new Map<unknown, readonly WantedThumbnail[]>();
	#reading = new Set<string>();
	#failures = new Map<string, number>();
	#rest?: ReturnType<typeof setTimeout>;

	/** Takes the place of what the same owner wanted before; the first are read first. */
	requestClipThumbnails(
		owner: unknown,
		wanted: readonly WantedThumbnail[],
	): void {
		contents.clear();
		const before = new Set(this.#wanted.get(owner)?.map(({ path }) => path));
		for (const { path } of wanted)
			if (!before.has(path)) this.#failures.delete(path);
		this.#wanted.delete(owner);
		if (wanted.length) this.#wanted.set(owner, wanted);
		clearTimeout(this.#rest);
		if (!this.#wanted.size) this.#rest = setTimeout(() => this.clear(), restMs);
		this.#read();
	}

	find(wanted: WantedThumbnail): ImageBitmap | undefined {
		const key = keyOf(wanted);
		const found = this.#thumbnails.get(key);
		if (!found) return undefined;
		this.#thumbnails.delete(key);
		this.#thumbnails.set(key, found);
		return found.image;
	}

	/** What can stand in for a thumbnail until it is read: the nearest one of its file. */
	findNearest({ path, timeSec }: WantedThumbnail): ImageBitmap | undefined {
		const content = contentOf(path);
		let nearest: Thumbnail | undefined;
		let best = Number.POSITIVE_INFINITY;
		for (const thumbnail of this.#thumbnails.values()) {
			const distance = Math.abs(thumbnail.timeSec - timeSec);
			if (thumbnail.content !== content || distance >= best) continue;
			nearest = thumbnail;
			best = distance;
		}
		return nearest?.image;
	}

	/** The graphics side has failed, and may have taken pictures along. */
	readAgain(): void {
		this.#closePictures();
		this.notify();
		this.#read();
	}

	#closePictures(): void {
		for (const { image } of this.#thumbnails.values()) image.close();
		this.#thumbnails.clear();
	}

	/** Frees everything. */
	clear(): void {
		this.#closePictures();
		this.#failures.clear();
	}

	#read(): void {
		while (this.#reading.size < mostReading) {
			const next = this.#mostWanted();
			if (!next) return;
			void this.#readOne(next);
		}
	}

	#mostWanted(): WantedThumbnail | undefined {
		for (const wanted of [...this.#wanted.values()].reverse())
			for (const thumbnail of wanted) {
				const key = keyOf(thumbnail);
				const known = this.#thumbnails.get(key);
				const isThere = known && known.withinSec <= thumbnail.withinSec;
				const failures = this.#failures.get(thumbnail.path) ?? 0;
				if (!isThere && !this.#reading.has(key) && failures < mostFailures)
					return thumbnail;
			}
	}

	async #readOne(wanted: WantedThumbnail): Promise<void> {
		const { path, timeSec, withinSec } = wanted;
		const key = keyOf(wanted);
		this.#reading.add(key);
		try {
			const image = await this.#reader.calls.thumbnailAt(
				path,
				timeSec,
				withinSec,
				thumbnailPixels,
			);
			const content = contentOf(path);
			this.#keep(key, { content, timeSec, withinSec, image });
		} catch (error) {
			const failures = (this.#failures.get(path) ?? 0) + 1;
			this.#failures.set(path, failures);
			if (failures === mostFailures)
				logWarning(
					`ThumbnailWorkerPlayer: skipping ${path} after ${failures} failures`,
					error,
				);
		}
		this.#reading.delete(key);
		this.#read();
	}

	#keep(key: string, thumbnail: Thumbnail): void {
		this.#thumbnails.get(key)?.image.close();
		this.#thumbnails.delete(key);
		this.#thumbnails.set(key, thumbnail);
		for (const [oldKey, old] of this.#thumbnails) {
			if (this.#thumbnails.size <= mostThumbnails) break;
			old.image.close();
			this.#thumbnails.delete(oldKey);
		}
		this.notify();
	}
}

/** Asked for every thumbnail, so each path is looked up once a request. */
const contents = new Map<string, string>();

/** Copies of a file show the same pictures. */
function contentOf(path: string): string {
	let content = contents.get(path);
	if (content === undefined) {
		content = localContentOf(path) ?? path;
		contents.set(path, content);
	}
	return content;
}

function keyOf({ path, timeSec }: WantedThumbnail): string {
	return `${contentOf(path)}@${Math.round(timeSec * 1000)}`;
}

export const thumbnails = new ThumbnailWorkerPlayer();
