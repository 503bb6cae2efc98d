import { openFileAccess } from "../export/fileAccess.ts";
import type { EngineFiles } from "../protocol/files.ts";
import type { Pass } from "../render/framePlan.ts";
import type { Size } from "../render/placement.ts";
import { PhotoCanvas } from "./photoCanvas.ts";

/** Until the screen's size is known. */
const screenful: Size = { width: 1600, height: 1600 };

/**
 * Shows a photo at the size of the screen, and works out its full size when something is
 * kept. Files are named by their place on the device.
 */
export class PhotoEngine {
	#canvas?: PhotoCanvas;
	/** What the canvas shows at most, in pixels. */
	#limit: Size = { width: 0, height: 0 };
	#file?: Blob;
	#size: Size = { width: 0, height: 0 };
	/** The photo at the size of the screen, with all that was applied. */
	#small?: ImageBitmap;
	/** Applied since the file. */
	#applied: Pass[] = [];
	#looks: readonly Pass[] = [];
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
		const file = await this.files.open(path);
		const image = await createImageBitmap(file);
		this.#file = file;
		this.#applied = [];
		this.#looks = [];
		await this.#showAsSmall(image);
		return this.#size;
	}

	/** Shows what looks would do; the photo itself without any. */
	async show(looks: readonly Pass[]): Promise<void> {
		this.#looks = looks;
		if (this.#isPeeking && this.#small) await this.#canvas?.take(this.#small);
		this.#isPeeking = false;
		this.#draw();
	}

	/** Shows how another step looked, until the next `show`. */
	async peek(path: string): Promise<void> {
		if (this.#peeked?.path !== path) {
			const image = await createImageBitmap(await this.files.open(path));
			this.#peeked?.image.close();
			this.#peeked = { path, image: await this.#seen(image) };
		}
		await this.#canvas?.take(this.#peeked.image);
		this.#canvas?.draw([], this.#peeked.image);
		this.#isPeeking = true;
	}

	/** Makes looks a part of the photo; `store` then works them out at its full size. */
	async apply(looks: readonly Pass[]): Promise<void> {
		this.#applied = [...this.#applied, ...looks];
		this.#looks = [];
		if (!this.#small || !this.#canvas) return;
		const drawn = new PhotoCanvas(new OffscreenCanvas(1, 1));
		await drawn.take(this.#small);
		drawn.draw(looks, this.#small);
		this.#small.close();
		this.#small = drawn.canvas.transferToImageBitmap();
		drawn.close();
		await this.#canvas.take(this.#small);
		this.#draw();
	}

	/** Writes the photo with everything that was applied. */
	async store(path: string): Promise<void> {
		const file = this.#file;
		const looks = this.#applied;
		if (!file) throw new Error("No photo is open.");
		const stored = await this.#write(
			path,
			await this.#render(file, looks, { type: "image/png" }),
		);
		// Meanwhile another photo may have been opened, or more applied.
		if (this.#file !== file) return;
		this.#file = stored;
		this.#applied = this.#applied.slice(looks.length);
	}

	/** Writes a photo as others read it: upright, and without the place where it was taken. */
	async exportPhoto(
		from: string,
		to: string,
		options: ImageEncodeOptions,
	): Promise<void> {
		const file = await this.files.open(from);
		await this.#write(to, await this.#render(file, [], options));
	}

	async #render(
		file: Blob,
		looks: readonly Pass[],
		options: ImageEncodeOptions,
	): Promise<Blob> {
		const image = await createImageBitmap(file);
		const photo = new PhotoCanvas(new OffscreenCanvas(1, 1));
		try {
			await photo.take(image);
			photo.draw(looks, image);
			return await photo.canvas.convertToBlob(options);
		} finally {
			image.close();
			photo.close();
		}
	}

	async #write(path: string, content: Blob): Promise<File> {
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
		return this.files.open(path);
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
		if (this.#small) this.#canvas?.draw(this.#looks, this.#small);
	}
}
