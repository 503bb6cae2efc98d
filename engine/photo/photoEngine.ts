import { decodeJpegSmall } from "../media/pictures/decodeJpegSmall.ts";
import { quickCopy } from "../media/pictures/decodePicture.ts";
import { ground } from "../media/pictures/pictureFile.ts";
import type { EngineFiles } from "../protocol/files.ts";
import type { Size } from "../render/placement.ts";
import type { Remote } from "../worker/calls.ts";
import { CloseUp, type Detail, type PhotoPart } from "./closeUp.ts";
import { arrange, collageSize } from "./collage.ts";
import { Darkroom } from "./darkroom.ts";
import { cameraPreview } from "./file/cameraPreview.ts";
import type { ColorProfile } from "./file/colorProfile.ts";
import { tellAbout } from "./file/photoFile.ts";
import { readBeside, readColors, readUpright } from "./file/readPhoto.ts";
import { FullSize } from "./fullSize.ts";
import { paperOf } from "./paper.ts";
import { PhotoCanvas } from "./photoCanvas.ts";
import { type PhotoEdit, sizeAfter } from "./photoEdit.ts";
import { retouch } from "./retouch/retouch.ts";

/** Until the screen's size is known. */
const screenful: Size = { width: 1600, height: 1600 };

/** More pixels than this take too long to draw while a finger moves. */
const mostShown = 6_000_000;

/** So many photos are held at the size of the screen: going back and forth takes no time. */
const mostHeld = 8;

const unchanged: PhotoEdit = { looks: [] };

/** A photo at the size of the screen, and the size that it really has. */
interface HeldPhoto {
	small: ImageBitmap;
	size: Size;
	/** What its colours mean, where they go further than those of old screens. */
	profile?: ColorProfile;
}

/** What the engine calls on the page. */
export interface PhotoEngineHost {
	/** The graphics side has failed; another canvas is needed. */
	canvasLost(): void;
}

/** Shows a photo at the size of the screen, as it is and as edits would make it. */
export class PhotoEngine extends FullSize {
	#canvas?: PhotoCanvas;
	/** What the canvas shows at most, in pixels. */
	#limit = screenful;
	/** By name, the one used last at the end. */
	readonly #held = new Map<string, HeldPhoto>();
	#photo?: HeldPhoto;
	#ahead?: Promise<HeldPhoto>;
	/** Other photos of a collage. */
	readonly #beside = new Map<string, Omit<HeldPhoto, "profile">>();
	#tried: PhotoEdit = unchanged;
	#onCanvas?: ImageBitmap;
	#closeUp?: CloseUp;
	#comingCloseUp?: CloseUp;
	readonly #darkroom: Darkroom;

	constructor(
		files: EngineFiles,
		private readonly page: Remote<PhotoEngineHost>,
	) {
		super(files);
		this.#darkroom = new Darkroom(this.openFile);
	}

	async setCanvas(canvas: OffscreenCanvas): Promise<void> {
		this.#canvas = new PhotoCanvas(canvas);
		this.#onCanvas = undefined;
		canvas.addEventListener("webglcontextlost", () => {
			// Pictures that were drawn there are lost, too.
			for (const { small } of this.#held.values()) small.close();
			this.#held.clear();
			this.#photo = undefined;
			void this.page.canvasLost();
		});
		await this.#draw();
	}

	setLimit(width: number, height: number): void {
		this.#limit = { width, height };
	}

	/** The app is out of sight: only what it shows then stays in the memory. */
	rest(): void {
		for (const [path, held] of this.#held) {
			if (held === this.#photo) continue;
			this.#held.delete(path);
			held.small.close();
		}
	}

	/** The small picture in the file of a photo that the user has just picked, if there is one. */
	cameraPreview(photo: Blob): Promise<Blob | undefined> {
		return cameraPreview(photo);
	}

	/** Begins to read a photo that the user has just picked, while it gets its place. */
	readAhead(photo: Blob): void {
		this.#ahead = this.#read(photo);
		this.#ahead.catch(() => {});
	}

	/**
	 * Opens a photo and shows it as soon as it can be seen. It may still be on its way into its
	 * file: then it is `held` here, or this fails, or it is the one that was read `ahead`.
	 */
	async open(
		path: string,
		from: "file" | "held" | "ahead" = "file",
	): Promise<Size> {
		if (from === "held" && !this.#held.has(path))
			throw new Error(`${path} is not stored yet.`);
		if (from === "ahead" && this.#ahead)
			this.#remember(path, await this.#ahead);
		this.#ahead = undefined;
		this.#photo = await this.#hold(path);
		this.#tried = unchanged;
		await this.#draw();
		return this.#photo.size;
	}

	/** Whether the screen has room for more of the open photo's pixels than are shown. */
	isCoarse(): boolean {
		if (!this.#photo) return false;
		const { small, size } = this.#photo;
		return small.width <= 0.8 * size.width * this.#scaleOf(size);
	}

	/** Reads the open photo again when it is coarse. */
	async refine(path: string): Promise<void> {
		const coarse = this.#photo;
		if (!coarse || !this.isCoarse()) return;
		const fine = await this.#read(await this.files.open(path));
		if (this.#photo !== coarse) {
			fine.small.close();
			return;
		}
		this.#photo = fine;
		this.#remember(path, fine);
		await this.#draw();
	}

	/** Shows what an edit would do, and tells the size that the photo would have. */
	async show(edit: PhotoEdit = unchanged): Promise<Size> {
		this.#tried = edit;
		await this.#draw();
		return sizeAfter(this.#photo?.size ?? screenful, edit);
	}

	/** A copy of the photo as it stands or after an edit, at the size of the screen. */
	async picture(edit: PhotoEdit = unchanged): Promise<ImageBitmap> {
		const photo = this.#photo;
		if (!photo) throw new Error("No photo is open.");
		const copy = await createImageBitmap(photo.small);
		return this.#darkroom.develop(
			copy,
			this.#onScreen(edit, copy),
			!!photo.profile,
		);
	}

	/** Shows a part of the open photo with its detail, on a canvas of its own. */
	async showCloseUp(
		canvas: OffscreenCanvas,
		detail: Detail,
		part: PhotoPart,
	): Promise<void> {
		this.endCloseUp();
		const closeUp = new CloseUp(canvas, detail, part);
		this.#comingCloseUp = closeUp;
		// Until it can be seen, the whole photo shows what the tool tries.
		await closeUp.draw(this.#tried, this.openFile);
		if (this.#comingCloseUp !== closeUp) return closeUp.close();
		this.#closeUp = closeUp;
		await this.#draw();
	}

	endCloseUp(): void {
		this.#comingCloseUp = undefined;
		this.#closeUp?.close();
		this.#closeUp = undefined;
	}

	/**
	 * Reads another photo that is to lie in the open one, and tells its size. Fails when it
	 * can't be read.
	 */
	async readBeside(path: string): Promise<Size> {
		const copy = await quickCopy(await this.files.open(path));
		if (copy) await this.write(path, copy);
		return (await this.#readBeside(path, !!this.#photo?.profile)).size;
	}

	/** A copy of such a photo, at the size of the screen. */
	async pictureBeside(path: string): Promise<ImageBitmap> {
		const { small } = await this.#readBeside(path, !!this.#photo?.profile);
		return createImageBitmap(small);
	}

	/** Shows another photo until the next `show`. */
	async peek(path: string): Promise<void> {
		await this.#draw(await this.#hold(path), unchanged);
	}

	/** Shows the photo, or another one, with edits from now on, under a name of its own. */
	async apply(
		edits: readonly PhotoEdit[],
		path: string,
		from?: string,
	): Promise<Size> {
		const photo = from === undefined ? this.#photo : await this.#hold(from);
		if (!photo) throw new Error("No photo is open.");
		// It shows the edit already, until the tool's picture is gone.
		this.#closeUp?.freeze();
		let small = await createImageBitmap(photo.small);
		for (const edit of edits)
			small = await this.#darkroom.develop(
				small,
				this.#onScreen(edit, small),
				!!photo.profile,
			);
		const size = edits.reduce(sizeAfter, photo.size);
		this.#photo = { ...photo, small, size };
		this.#remember(path, this.#photo);
		for (const { small } of this.#beside.values()) small.close();
		this.#beside.clear();
		this.#tried = unchanged;
		await this.#draw();
		return size;
	}

	/** Writes a small picture of the open photo for lists. */
	async writeCover(path: string, widest: number): Promise<void> {
		if (!this.#photo) return;
		const { small, profile } = this.#photo;
		const scale = Math.min(1, widest / small.width);
		const paper = paperOf(
			Math.round(small.width * scale),
			Math.max(1, Math.round(small.height * scale)),
		);
		const { canvas } = paper;
		paper.fillStyle = ground;
		paper.fillRect(0, 0, canvas.width, canvas.height);
		paper.imageSmoothingQuality = "high";
		paper.drawImage(small, 0, 0, canvas.width, canvas.height);
		const picture = await canvas.convertToBlob({ type: "image/jpeg" });
		await this.write(path, await tellAbout(picture, { profile }));
	}

	async #hold(path: string): Promise<HeldPhoto> {
		const held =
			this.#held.get(path) ?? (await this.#read(await this.files.open(path)));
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

	async #read(photo: Blob): Promise<HeldPhoto> {
		let size: Size = screenful;
		const { image, profile } = await readColors(photo, async (...photo) => {
			const read = await this.#readSmall(...photo);
			size = read.size;
			return read.image;
		});
		return { small: image, size, profile };
	}

	/** A photo at the size of the screen, and the size that it has. */
	async #readSmall(
		photo: Blob,
		isForeign = false,
	): Promise<{ image: ImageBitmap; size: Size }> {
		const scaleOf = (size: Size) => this.#scaleOf(size);
		// That would give it common colours.
		const small = !isForeign && (await decodeJpegSmall(photo, scaleOf));
		if (small) return small;
		const image = await readUpright(photo, isForeign);
		const { width, height } = image;
		return { image: await this.#small(image), size: { width, height } };
	}

	/** How many of a photo's pixels the screen shows beside each other. */
	#scaleOf({ width, height }: Size): number {
		// It takes no longer ones, such as pictures of whole pages.
		const longest = this.#canvas?.longestSide ?? Number.POSITIVE_INFINITY;
		return Math.min(
			1,
			longest / Math.max(width, height),
			this.#limit.width / width,
			this.#limit.height / height,
			Math.sqrt(mostShown / (width * height)),
		);
	}

	/** A photo at the size of the screen; the large one is closed. */
	async #small(image: ImageBitmap): Promise<ImageBitmap> {
		const { width, height } = image;
		const scale = this.#scaleOf(image);
		if (scale >= 1) return image;
		const small = await createImageBitmap(image, {
			resizeWidth: Math.max(1, Math.round(width * scale)),
			resizeHeight: Math.max(1, Math.round(height * scale)),
			resizeQuality: "medium",
		});
		image.close();
		return small;
	}

	async #draw(photo = this.#photo, edit = this.#tried): Promise<void> {
		const canvas = this.#canvas;
		if (!photo || !canvas) return;
		const { small } = photo;
		const { collage } = this.#onScreen(edit, small);
		const arranged = collage
			? await arrange(small, collage, async (path) =>
					createImageBitmap(
						(await this.#readBeside(path, !!photo.profile)).small,
					),
				)
			: small;
		const closeUp = this.#closeUp?.isFrozen ? undefined : this.#closeUp;
		if (photo !== this.#photo) closeUp?.hide();
		else await closeUp?.draw(edit, this.openFile);
		const changes = closeUp ? [] : (edit.retouch ?? []);
		const image = await retouch(
			arranged,
			changes,
			this.openFile,
			!!photo.profile,
		);
		if (this.#onCanvas !== image) canvas.take(image);
		this.#onCanvas = image;
		canvas.setWide(!!photo.profile);
		canvas.draw({ ...edit, collage: undefined });
		for (const made of new Set([arranged, image]))
			if (made !== small) made.close();
	}

	/** A collage that is larger than its photo has no more pixels there than the screen. */
	#onScreen(edit: PhotoEdit, small: Size): PhotoEdit {
		const { collage } = edit;
		if (!collage?.scale) return edit;
		const room = this.#scaleOf(collageSize(small, collage));
		return { ...edit, collage: { ...collage, scale: collage.scale * room } };
	}

	/** Another photo of a collage, which fingers move about: read once. */
	async #readBeside(path: string, isWide: boolean) {
		const known = this.#beside.get(path);
		if (known) return known;
		let size: Size = { width: 1, height: 1 };
		const file = await this.files.open(path);
		const small = await readBeside(file, isWide, async (...photo) => {
			const read = await this.#readSmall(...photo);
			size = read.size;
			return read.image;
		});
		const read = { small, size };
		this.#beside.set(path, read);
		return read;
	}
}
