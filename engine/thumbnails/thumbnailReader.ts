import type { Media, Picture, PictureReader } from "../media/media.ts";
import { openMedia } from "../media/openMedia.ts";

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
	/** By path, the one used last at the end. */
	#open = new Map<string, Promise<OpenFile>>();

	constructor(private openFile: (path: string) => Promise<File>) {}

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

	#file(path: string): Promise<OpenFile> {
		const known = this.#open.get(path);
		const file = known ?? this.openFile(path).then(openFile);
		this.#open.delete(path);
		this.#open.set(path, file);
		if (!known) file.catch(() => this.#open.delete(path));
		for (const [oldPath, old] of this.#open) {
			if (this.#open.size <= mostOpen) break;
			this.#open.delete(oldPath);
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

function squareOf(
	{ image, rotation, flipped, width, height }: Picture,
	size: number,
): ImageBitmap {
	const canvas = new OffscreenCanvas(size, size);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const scale = size / Math.min(width, height);
	context.imageSmoothingQuality = "high";
	context.translate(size / 2, size / 2);
	if (flipped) context.scale(-1, 1);
	context.rotate((rotation * Math.PI) / 180);
	const [w, h] = rotation % 180 ? [height, width] : [width, height];
	context.drawImage(
		image,
		(-w * scale) / 2,
		(-h * scale) / 2,
		w * scale,
		h * scale,
	);
	return canvas.transferToImageBitmap();
}
