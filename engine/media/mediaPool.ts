import type { EngineFiles } from "../protocol/files.ts";
import type { Media, Picture, PictureReader } from "./media.ts";
import { MediaError } from "./mediaError.ts";
import { openMedia } from "./openMedia.ts";

/** A picture that a moment of the project shows. */
interface WantedPicture {
	/** The clip or overlay that shows it; each one has a decoder of its own. */
	key: string;
	path: string;
	sourceSec: number;
}

interface OpenReader {
	path: string;
	media: Media;
	reader: PictureReader;
}

/** Phones decode only a few videos at a time; so many wait for their next use. */
const mostIdle = 3;

/**
 * The project's files, each opened once, and the decoders of the clips on screen. What is
 * known of a long film takes much memory, so its pieces and copies share it.
 */
export class MediaPool {
	/** What lies under each path; its bytes have a name of their own. */
	#contents = new Map<string, string>();
	/** By content. */
	#media = new Map<string, Promise<Media>>();
	/** Contents that could not be used. */
	#refused = new Set<string>();
	/** By key, the one used last at the end. */
	#readers = new Map<string, OpenReader>();

	/** Who goes only `onwards` through the project never needs an earlier clip again. */
	constructor(
		private files: Pick<EngineFiles, "open" | "contentOf">,
		private onwards = false,
	) {}

	/** Rejects with a `MediaError` when the file cannot be used. */
	open = async (path: string): Promise<Media> => {
		const content =
			this.#contents.get(path) ?? (await this.files.contentOf?.(path)) ?? path;
		this.#contents.set(path, content);
		const known = this.#media.get(content);
		if (known) return known;
		const media = this.files.open(path).then(
			(file) => openMedia(file, this.onwards ? "onwards" : "anyhow"),
			(cause) => {
				throw new MediaError("missing", "This file is not on this device.", {
					cause,
				});
			},
		);
		this.#media.set(content, media);
		media.catch(() => this.#refused.add(content));
		return media;
	};

	/** From now on files that could not be used are tried again. */
	retry(): void {
		for (const content of this.#refused) this.#forget(content);
		this.#refused.clear();
	}

	/**
	 * The wanted pictures by their keys; those that cannot be read are missing.
	 * Whoever gets them closes them. Once `isOvertaken`, they may be earlier ones that
	 * are at hand.
	 */
	async pictures(
		wanted: readonly WantedPicture[],
		isOvertaken?: () => boolean,
	): Promise<Map<string, Picture>> {
		const found = new Map<string, Picture>();
		await Promise.all(
			wanted.map(async ({ key, path, sourceSec }) => {
				const reader = await this.#reader(key, path);
				const picture = await reader
					?.frameAt(sourceSec, isOvertaken)
					.catch((error) => this.#mend(path, error));
				if (picture) found.set(key, picture);
			}),
		);
		this.#closeIdle(
			new Set(wanted.map(({ key }) => key)),
			this.onwards ? 0 : mostIdle,
		);
		return found;
	}

	/** Closes all decoders; the next pictures take a little longer. */
	rest(): void {
		this.#closeIdle(new Set(), 0);
	}

	/** Readies the decoders for pictures that are shown soon. */
	async prepare(wanted: readonly WantedPicture[]): Promise<void> {
		for (const { key, path, sourceSec } of wanted) {
			const reader = await this.#reader(key, path);
			const picture = await reader?.frameAt(sourceSec).catch(() => undefined);
			picture?.close();
		}
	}

	/** Closes what belongs to files that are no longer among `paths`. */
	keepOnly(paths: ReadonlySet<string>): void {
		for (const [key, { path, reader }] of this.#readers) {
			if (paths.has(path)) continue;
			reader.close();
			this.#readers.delete(key);
		}
		for (const path of this.#contents.keys())
			if (!paths.has(path)) this.#contents.delete(path);
		const used = new Set(this.#contents.values());
		for (const [content, media] of this.#media) {
			if (used.has(content)) continue;
			this.#media.delete(content);
			media.then(
				(media) => media.close(),
				() => {},
			);
		}
	}

	close(): void {
		this.keepOnly(new Set());
	}

	async #reader(key: string, path: string): Promise<PictureReader | undefined> {
		const media = await this.open(path).catch(() => undefined);
		const known = this.#readers.get(key);
		this.#readers.delete(key);
		if (known && known.media !== media) known.reader.close();
		const reader = known?.media === media ? known?.reader : media?.pictures();
		if (media && reader) this.#readers.set(key, { path, media, reader });
		return reader;
	}

	/** A file that was replaced by a newer one under its name is opened again. */
	#mend(path: string, error: unknown): void {
		if (error instanceof DOMException && error.name === "NotReadableError")
			this.#forget(this.#contents.get(path));
	}

	/** It is looked for anew: another file may lie there by then. */
	#forget(forgotten: string | undefined): void {
		for (const [path, content] of this.#contents)
			if (content === forgotten) this.#contents.delete(path);
		if (forgotten !== undefined) this.#media.delete(forgotten);
	}

	#closeIdle(used: ReadonlySet<string>, most: number): void {
		const idle = [...this.#readers.keys()].filter((key) => !used.has(key));
		const excess = Math.max(0, idle.length - most);
		for (const key of idle.slice(0, excess)) {
			this.#readers.get(key)?.reader.close();
			this.#readers.delete(key);
		}
	}
}
