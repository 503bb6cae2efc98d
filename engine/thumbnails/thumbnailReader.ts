import { drawUpright } from "../media/drawUpright.ts";
import type { Media, Picture, PictureReader } from "../media/media.ts";
import { openMedia } from "../media/openMedia.ts";
import type { EngineFiles } from "../protocol/files.ts";

/** Phones decode only a few videos at a time, and the preview needs some of them. */
const mostOpen = 2;

/** For less than this a search for a nearer key picture is not worth while. */
const worthSearchingSec = 0.25;

interface OpenFile {
	media: Media;
	pictures?: PictureReader;
}

/** Small square pictures from videos and photos. */
export class ThumbnailReader {
	/** By content, the one used last at the end: pieces of a film share it. */
	#open = new Map<string, Promise<OpenFile>>();

	constructor(private files: EngineFiles) {}

	/**
	 * The middle of the picture at a time, `size` pixels wide and high; one up to
	 * `withinSec` later if that is found sooner.
	 */
	async thumbnailAt(
		path: string,
		timeSec: number,
		withinSec: number,
		size: number,
	): Promise<ImageBitmap> {
		const { media, pictures } = await this.#file(path);
		if (!pictures) throw new Error("The file has no picture.");
		const time = await quickestTime(media, timeSec, withinSec);
		const picture = await pictures.frameAt(time);
		try {
			return squareOf(picture, size);
		} finally {
			picture.close();
		}
	}

	async #file(path: string): Promise<OpenFile> {
		const content = (await this.files.contentOf?.(path)) ?? path;
		const known = this.#open.get(content);
		const file = known ?? this.files.open(path).then(openFile);
		this.#open.delete(content);
		this.#open.set(content, file);
		if (!known) file.catch(() => this.#open.delete(content));
		for (const [oldContent, old] of this.#open) {
			if (this.#open.size <= mostOpen) break;
			this.#open.delete(oldContent);
			old.then(closeFile, () => {});
		}
		return file;
	}
}

async function openFile(file: File): Promise<OpenFile> {
	const media = await openMedia(file);
	return { media, pictures: media.pictures() };
}

function closeFile({ media, pictures }: OpenFile): void {
	pictures?.close();
	media.close();
}

/** Of all pictures near enough, one that needs no other to be decoded. */
async function quickestTime(
	media: Media,
	timeSec: number,
	withinSec: number,
): Promise<number> {
	if (withinSec < worthSearchingSec) return timeSec;
	const key = await media.nextKeyTime(timeSec);
	return key !== undefined && key <= timeSec + withinSec ? key : timeSec;
}

function squareOf(picture: Picture, size: number): ImageBitmap {
	const canvas = new OffscreenCanvas(size, size);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const scale = size / Math.min(picture.width, picture.height);
	context.imageSmoothingQuality = "high";
	context.translate(size / 2, size / 2);
	drawUpright(context, picture, picture.width * scale, picture.height * scale);
	return canvas.transferToImageBitmap();
}
