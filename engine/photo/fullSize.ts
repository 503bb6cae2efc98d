import { openWritable, writeParts } from "../files/openWritable.ts";
import type { People } from "../fill/people/bystanders.ts";
import { fillPart } from "../fill/photo/fillPart.ts";
import { openMask } from "../mask/maskPicture.ts";
import { readableCanvas } from "../media/readableCanvas.ts";
import type { EngineFiles } from "../protocol/files.ts";
import { GraphicsLostError } from "../render/graphicsLostError.ts";
import type { OpenFile } from "../render/openFile.ts";
import { sizeWithin } from "../render/placement.ts";
import type { Detail, PhotoPart } from "./closeUp.ts";
import { Darkroom } from "./darkroom.ts";
import { shareableNotes } from "./file/cameraNotes.ts";
import type { ColorProfile } from "./file/colorProfile.ts";
import { tellAbout } from "./file/photoFile.ts";
import { pngRows } from "./file/pngRows.ts";
import { readColors } from "./file/readPhoto.ts";
import { isLarge } from "./largePhoto.ts";
import type { PhotoEdit } from "./photoEdit.ts";
import type { Patch } from "./retouch/patch.ts";

const restartMs = 1000;
const mostAttempts = 5;

/** What fits into a hole. */
export interface Filling {
	patch: Patch;
	/** People would see that something is missing there. */
	isPoor: boolean;
}

/** A copy of a photo that may leave the app. */
export interface CopyForOthers {
	/** Its path without the ending, which tells its format. */
	to: string;
	/** The photo as it came from the camera, whose notes others may get. */
	notesOf: string;
}

/** Works out what edits make of a photo, with all of its pixels. Photos are named by their place. */
export class FullSize {
	readonly #darkroom: Darkroom;
	protected readonly openFile: OpenFile = (path) => this.files.open(path);

	constructor(protected readonly files: EngineFiles) {
		this.#darkroom = new Darkroom(this.openFile);
	}

	/**
	 * Works edits of a photo out at its full size and writes it as a step of the project. When
	 * it is stopped, it has given its memory back before it fails. `copy` is written first, and
	 * its path told; there is none of large photos.
	 */
	async store(
		from: string,
		edits: readonly PhotoEdit[],
		to: string,
		signal?: AbortSignal,
		copy?: CopyForOthers,
		onCopied?: (path: string) => void,
	): Promise<void> {
		await this.#develop(
			from,
			edits,
			async (photo, profile) => {
				if (isLarge(photo)) {
					await this.write(to, pngRows(photo, { profile }, signal));
					return;
				}
				const canCopy = copy && { ...copy, ending: endingFor(photo) };
				await encoded(photo, async (encode) => {
					if (canCopy)
						onCopied?.(await this.#writeCopy(encode, canCopy, profile));
					signal?.throwIfAborted();
					const picture = await encode({ type: "image/png" });
					await this.write(to, await tellAbout(picture, { profile }));
				});
			},
			signal,
		);
	}

	/**
	 * Works edits of a photo out and writes it for others, upright and without the place where
	 * it was taken. Gives its path.
	 */
	async finish(
		from: string,
		edits: readonly PhotoEdit[],
		copy: CopyForOthers,
	): Promise<string> {
		return this.#develop(from, edits, async (photo, profile) => {
			const ending = endingFor(photo);
			if (ending === "png" && isLarge(photo)) {
				const path = `${copy.to}.png`;
				const notes = await this.#notesFor(copy);
				await this.write(path, pngRows(photo, { profile, notes }));
				return path;
			}
			return encoded(photo, (encode) =>
				this.#writeCopy(encode, { ...copy, ending }, profile),
			);
		});
	}

	async #writeCopy(
		encode: Encode,
		copy: CopyForOthers & { ending: "jpg" | "png" },
		profile?: ColorProfile,
	): Promise<string> {
		const picture = await encode(
			copy.ending === "png"
				? { type: "image/png" }
				: { type: "image/jpeg", quality: 0.95 },
		);
		if (this.#darkroom.isLost) throw new GraphicsLostError();
		const path = `${copy.to}.${copy.ending}`;
		const notes = await this.#notesFor(copy);
		await this.write(path, await tellAbout(picture, { profile, notes }));
		return path;
	}

	async #notesFor({ notesOf }: CopyForOthers) {
		return shareableNotes(await this.files.open(notesOf));
	}

	/**
	 * Finds out what fits into the place that a mask covers, at the photo's full size, and
	 * writes it as a picture of its own. Nothing when the mask is empty. `people` are in the photo
	 * before.
	 */
	async fill(
		from: string,
		edits: readonly PhotoEdit[],
		mask: string,
		to: string,
		people?: People,
		isLetters = false,
	): Promise<Filling | undefined> {
		const hole = await openMask(mask, this.openFile);
		return this.#develop(from, edits, async (photo) => {
			const { width, height } = photo;
			const part = fillPart(photo, hole, people, isLetters);
			if (!part) return undefined;
			await this.write(to, await part.picture.convertToBlob());
			const patch = {
				path: to,
				left: part.left / width,
				top: part.top / height,
				width: part.picture.width / width,
				height: part.picture.height / height,
			};
			return { patch, isPoor: part.isPoor };
		});
	}

	/** The browser's graphics side starts again after a failure, but not at once. */
	async #develop<Result>(
		from: string,
		edits: readonly PhotoEdit[],
		use: (photo: ImageBitmap, profile?: ColorProfile) => Promise<Result>,
		signal?: AbortSignal,
	): Promise<Result> {
		const file = await this.files.open(from);
		for (let attempt = 1; ; attempt++) {
			let image: ImageBitmap | undefined;
			try {
				const read = await readColors(file);
				const { profile } = read;
				image = read.image;
				for (const edit of edits)
					image = await this.#darkroom.develop(image, edit, !!profile, signal);
				signal?.throwIfAborted();
				const result = await use(image, profile);
				if (this.#darkroom.isLost) throw new GraphicsLostError();
				return result;
			} catch (error) {
				if (!(error instanceof GraphicsLostError) || attempt === mostAttempts)
					throw error;
				await new Promise((resolve) => setTimeout(resolve, restartMs));
			} finally {
				image?.close();
				this.#darkroom.close();
			}
		}
	}

	/** A part of a photo after some edits, with as many pixels as there are up to a limit. */
	async detail(
		from: string,
		edits: readonly PhotoEdit[],
		{ x, y, width, height }: PhotoPart,
		mostPixels: number,
	): Promise<Detail> {
		return this.#develop(from, edits, async (photo, profile) => {
			const across = Math.max(1, Math.round(width * photo.width));
			const down = Math.max(1, Math.round(height * photo.height));
			const scale = Math.min(1, Math.sqrt(mostPixels / (across * down)));
			const picture = await createImageBitmap(
				photo,
				Math.round(x * photo.width),
				Math.round(y * photo.height),
				across,
				down,
				{
					resizeWidth: Math.max(1, Math.round(across * scale)),
					resizeHeight: Math.max(1, Math.round(down * scale)),
					resizeQuality: "medium",
				},
			);
			return { picture, isWide: profile !== undefined };
		});
	}

	protected async write(
		path: string,
		content: Blob | AsyncIterable<Uint8Array<ArrayBuffer>>,
	): Promise<void> {
		const staged = await this.files.create(path);
		try {
			const parts = content instanceof Blob ? [content] : content;
			await writeParts(await openWritable(staged.place), parts);
			await staged.commit();
		} catch (error) {
			await staged.discard();
			throw error;
		}
	}
}

/** Where something shines through a photo, it can't be a JPEG. */
function endingFor(photo: ImageBitmap): "jpg" | "png" {
	const small = sizeWithin(photo, 1024);
	const { context } = readableCanvas(small);
	context.drawImage(photo, 0, 0, small.width, small.height);
	const { data } = context.getImageData(0, 0, small.width, small.height);
	for (let at = 3; at < data.length; at += 4)
		if ((data[at] as number) < 255) return "png";
	return "jpg";
}

type Encode = (options: ImageEncodeOptions) => Promise<Blob>;

/** Hands out the browser's own way to make files of a photo, which is used up. */
async function encoded<Result>(
	photo: ImageBitmap,
	use: (encode: Encode) => Promise<Result>,
): Promise<Result> {
	const canvas = new OffscreenCanvas(photo.width, photo.height);
	const shown = canvas.getContext("bitmaprenderer");
	shown?.transferFromImageBitmap(photo);
	try {
		return await use((options) => canvas.convertToBlob(options));
	} finally {
		// An empty picture takes its place, which is as large as the canvas.
		canvas.width = canvas.height = 1;
		shown?.transferFromImageBitmap(null);
	}
}
