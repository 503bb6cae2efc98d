import { openFileAccess } from "../export/fileAccess.ts";
import { decodePicture } from "../media/decodePicture.ts";
import type { EngineFiles } from "../protocol/files.ts";
import type { Size } from "../render/placement.ts";
import { drawTexts } from "./drawTexts.ts";
import { PhotoCanvas } from "./photoCanvas.ts";
import { type PhotoEdit, sizeAfter } from "./photoEdit.ts";
import { retouch } from "./retouch/retouch.ts";

/** Until the screen's size is known. */
const screenful: Size = { width: 1600, height: 1600 };

/** So many photos are held at the size of the screen: going back and forth takes no time. */
const mostHeld = 8;

const unchanged: PhotoEdit = { looks: [] };

/** A photo at the size of the screen, and the size that it really has. */
interface HeldPhoto {
	small: ImageBitmap;
	size: Size;
}

/**
 * Shows a photo at the size of the screen, and works out its full size when something is
 * kept. Photos are named by their place on the device.
 */
export class PhotoEngine {
	#canvas?: PhotoCanvas;
	/** What the canvas shows at most, in pixels. */
	#limit = screenful;
	/** By name, the one used last at the end. */
	readonly #held = new Map<string, HeldPhoto>();
	#photo?: HeldPhoto;
	#tried: PhotoEdit = unchanged;
	#onCanvas?: ImageBitmap;

	constructor(private readonly files: EngineFiles) {}

	async setCanvas(canvas: OffscreenCanvas): Promise<void> {
		this.#canvas = new PhotoCanvas(canvas);
		await this.#draw();
	}

	setLimit(width: number, height: number): void {
		this.#limit = { width, height };
	}

	/** Opens a photo and shows it as soon as it can be seen. */
	async open(path: string): Promise<Size> {
		this.#photo = await this.#hold(path);
		this.#tried = unchanged;
		await this.#draw();
		return this.#photo.size;
	}

	/** Shows what an edit would do, and tells the size that the photo would have. */
	async show(edit: PhotoEdit = unchanged): Promise<Size> {
		this.#tried = edit;
		await this.#draw();
		return sizeAfter(this.#photo?.size ?? screenful, edit);
	}

	/** A copy of the photo as it stands, at the size of the screen. */
	async picture(): Promise<ImageBitmap> {
		if (!this.#photo) throw new Error("No photo is open.");
		return createImageBitmap(this.#photo.small);
	}

	/** Shows another photo until the next `show`. */
	async peek(path: string): Promise<void> {
		await this.#draw(await this.#hold(path), unchanged);
	}

	/** Shows the photo with an edit from now on, under a name of its own. */
	async apply(edit: PhotoEdit, path: string): Promise<Size> {
		const { small, size } = this.#photo ?? {};
		if (!small || !size) throw new Error("No photo is open.");
		this.#photo = {
			small: await this.#edited(small, edit),
			size: sizeAfter(size, edit),
		};
		this.#remember(path, this.#photo);
		this.#tried = unchanged;
		await this.#draw();
		return this.#photo.size;
	}

	/** Whether something shines through the open photo: JPEG files can't say that. */
	isSeeThrough(): boolean {
		const { small } = this.#photo ?? {};
		if (!small) return false;
		const canvas = new OffscreenCanvas(small.width, small.height);
		const context = canvas.getContext("2d", { willReadFrequently: true });
		if (!context) return false;
		context.drawImage(small, 0, 0);
		const { data } = context.getImageData(0, 0, small.width, small.height);
		for (let at = 3; at < data.length; at += 4)
			if ((data[at] as number) < 255) return true;
		return false;
	}

	/**
	 * Works edits of a photo out at its full size and writes it: as a step of the project,
	 * or for others, upright and without the place where it was taken.
	 */
	async store(
		from: string,
		edits: readonly PhotoEdit[],
		to: string,
		options: ImageEncodeOptions = { type: "image/png" },
	): Promise<void> {
		let image = await decodePicture(await this.files.open(from));
		for (const edit of edits) {
			const before = image;
			image = await this.#edited(before, edit);
			before.close();
		}
		const canvas = new OffscreenCanvas(image.width, image.height);
		canvas.getContext("bitmaprenderer")?.transferFromImageBitmap(image);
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

	async #hold(path: string): Promise<HeldPhoto> {
		const held = this.#held.get(path) ?? (await this.#read(path));
		this.#remember(path, held);
		return held;
	}

	#remember(path: string, photo: HeldPhoto): void {
		this.#held.delete(path);
		this.#held.set(path, photo);
		for (const [name, held] of this.#held) {
			if (this.#held.size <= mostHeld) return;
			if (held === this.#photo) continue;
			this.#held.delete(name);
			held.small.close();
		}
	}

	async #read(path: string): Promise<HeldPhoto> {
		const image = await decodePicture(await this.files.open(path));
		const { width, height } = image;
		const size = { width, height };
		const scale = Math.min(
			this.#limit.width / width,
			this.#limit.height / height,
		);
		if (scale >= 1) return { small: image, size };
		const small = await createImageBitmap(image, {
			resizeWidth: Math.max(1, Math.round(width * scale)),
			resizeHeight: Math.max(1, Math.round(height * scale)),
			resizeQuality: "medium",
		});
		image.close();
		return { small, size };
	}

	async #draw(photo = this.#photo, edit = this.#tried): Promise<void> {
		const canvas = this.#canvas;
		if (!photo || !canvas) return;
		const image = await this.#retouched(photo.small, edit);
		if (this.#onCanvas !== image) await canvas.take(image);
		this.#onCanvas = image;
		canvas.draw(edit);
		if (image !== photo.small) image.close();
	}

	#retouched(image: ImageBitmap, edit: PhotoEdit): Promise<ImageBitmap> {
		return retouch(image, edit.retouch ?? [], (path) => this.files.open(path));
	}

	/** A photo after an edit. */
	async #edited(image: ImageBitmap, edit: PhotoEdit): Promise<ImageBitmap> {
		const photo = new PhotoCanvas(new OffscreenCanvas(1, 1));
		try {
			const retouched = await this.#retouched(image, edit);
			await photo.take(retouched);
			if (retouched !== image) retouched.close();
			photo.draw(edit);
			const result = photo.picture();
			const { texts } = edit;
			return texts
				? await drawTexts(result, texts, (path) => this.files.open(path))
				: result;
		} finally {
			photo.close();
		}
	}
}
