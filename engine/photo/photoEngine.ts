import { openFileAccess } from "../export/fileAccess.ts";
import type { EngineFiles } from "../protocol/files.ts";
import type { Size } from "../render/placement.ts";
import { PhotoCanvas } from "./photoCanvas.ts";
import { type PhotoEdit, sizeAfter } from "./photoEdit.ts";

/** Until the screen's size is known. */
const screenful: Size = { width: 1600, height: 1600 };

const unchanged: PhotoEdit = { looks: [] };

/**
 * Shows a photo at the size of the screen, and works out its full size when something is
 * kept. Files are named by their place on the device.
 */
export class PhotoEngine {
	#canvas?: PhotoCanvas;
	/** What the canvas shows at most, in pixels. */
	#limit: Size = { width: 0, height: 0 };
	#size: Size = { width: 0, height: 0 };
	/** The photo at the size of the screen, with all that was applied. */
	#small?: ImageBitmap;
	#tried: PhotoEdit = unchanged;
	#peeked?: { path: string; image: ImageBitmap };
	#isPeeking = false;

	constructor(private readonly files: EngineFiles) {}

	async setCanvas(canvas: OffscreenCanvas): Promise<void> {
		this.#canvas = new PhotoCanvas(canvas);
		if (this.#small) await this.#canvas.take(this.#small);
		this.#draw();
	}

	setLimit(width: number, height: number): void {
		this.#limit = { width, height };
		this.#draw();
	}

	/** Opens a photo and shows it as soon as it can be seen. */
	async open(path: string): Promise<Size> {
		const image = await createImageBitmap(await this.files.open(path));
		this.#tried = unchanged;
		await this.#showAsSmall(image);
		return this.#size;
	}

	/** Shows what an edit would do, and tells the size that the photo would have. */
	async show(edit: PhotoEdit = unchanged): Promise<Size> {
		this.#tried = edit;
		if (this.#isPeeking && this.#small) await this.#canvas?.take(this.#small);
		this.#isPeeking = false;
		this.#draw();
		return sizeAfter(this.#size, edit);
	}

	/** Shows how another step looked, until the next `show`. */
	async peek(path: string): Promise<void> {
		if (this.#peeked?.path !== path) {
			const image = await createImageBitmap(await this.files.open(path));
			this.#peeked?.image.close();
			this.#peeked = { path, image: await this.#seen(image) };
		}
		await this.#canvas?.take(this.#peeked.image);
		this.#canvas?.draw(unchanged);
		this.#isPeeking = true;
	}

	/** Makes an edit a part of the photo that is shown. */
	async apply(edit: PhotoEdit): Promise<Size> {
		this.#tried = unchanged;
		this.#size = sizeAfter(this.#size, edit);
		if (this.#small) {
			this.#small = await edited(this.#small, edit);
			await this.#canvas?.take(this.#small);
			this.#draw();
		}
		return this.#size;
	}

	/**
	 * Works an edit of a photo out at its full size and writes it: as a step of the project,
	 * or for others, upright and without the place where it was taken.
	 */
	async store(
		from: string,
		edit: PhotoEdit | undefined,
		to: string,
		options: ImageEncodeOptions = { type: "image/png" },
	): Promise<void> {
		const image = await createImageBitmap(await this.files.open(from));
		const result = edit ? await edited(image, edit) : image;
		const canvas = new OffscreenCanvas(result.width, result.height);
		canvas.getContext("bitmaprenderer")?.transferFromImageBitmap(result);
		await this.#write(to, await canvas.convertToBlob(options));
	}

	async #write(path: string, content: Blob): Promise<void> {
		const staged = await this.files.create(path);
		try {
			const access = await openFileAccess(staged.handle);
			try {
				access.write(new Uint8Array(await content.arrayBuffer()), { at: 0 });
				access.flush();
			} finally {
				access.close();
			}
			await staged.commit();
		} catch (error) {
			await staged.discard();
			throw error;
		}
	}

	async #showAsSmall(image: ImageBitmap): Promise<void> {
		const { width, height } = image;
		this.#size = { width, height };
		this.#small?.close();
		this.#small = await this.#seen(image);
		await this.#canvas?.take(this.#small);
		this.#draw();
	}

	/** A photo with no more pixels than the screen shows; the photo itself is given back. */
	async #seen(image: ImageBitmap): Promise<ImageBitmap> {
		const { width, height } = image;
		const limit = this.#limit.width ? this.#limit : screenful;
		const scale = Math.min(limit.width / width, limit.height / height);
		if (scale >= 1) return image;
		const small = await createImageBitmap(image, {
			resizeWidth: Math.max(1, Math.round(width * scale)),
			resizeHeight: Math.max(1, Math.round(height * scale)),
			resizeQuality: "high",
		});
		image.close();
		return small;
	}

	#draw(): void {
		if (this.#small) this.#canvas?.draw(this.#tried);
	}
}

/** A photo after an edit; the one before is given back. */
async function edited(
	image: ImageBitmap,
	edit: PhotoEdit,
): Promise<ImageBitmap> {
	const photo = new PhotoCanvas(new OffscreenCanvas(1, 1));
	try {
		await photo.take(image);
		photo.draw(edit);
		return photo.canvas.transferToImageBitmap();
	} finally {
		image.close();
		photo.close();
	}
}
