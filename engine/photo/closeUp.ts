import type { OpenFile } from "../render/openFile.ts";
import { PhotoCanvas } from "./photoCanvas.ts";
import type { PhotoEdit } from "./photoEdit.ts";
import type { FaceMesh } from "./retouch/face/mesh/faceFrame.ts";
import { type Retouch, retouch } from "./retouch/retouch.ts";

/** A part of a photo, in fractions of it. */
export interface PhotoPart {
	x: number;
	y: number;
	width: number;
	height: number;
}

/** What is seen of a part of a photo up close. */
export interface Detail {
	picture: ImageBitmap;
	/** Its colours go further than those of old screens. */
	isWide: boolean;
}

/**
 * A part of a photo with all its detail, over the rest at the size of the screen. What is
 * done to a face is worked out here only while it lasts.
 */
export class CloseUp {
	readonly #canvas: PhotoCanvas;
	isFrozen = false;

	constructor(
		canvas: OffscreenCanvas,
		private readonly detail: Detail,
		private readonly part: PhotoPart,
	) {
		this.#canvas = new PhotoCanvas(canvas);
		this.#canvas.setWide(detail.isWide);
	}

	async draw(edit: PhotoEdit, openFile: OpenFile): Promise<void> {
		const { picture, isWide } = this.detail;
		const changes = (edit.retouch ?? []).map((change) =>
			within(change, this.part),
		);
		const image = await retouch(picture, changes, openFile, isWide);
		this.#canvas.take(image);
		this.#canvas.draw({ looks: edit.looks });
		if (image !== picture) image.close();
	}

	/** Stays as it is from now on. */
	freeze(): void {
		this.isFrozen = true;
	}

	/** Lets the photo beneath be seen. */
	hide(): void {
		this.#canvas.canvas.width = 1;
	}

	close(): void {
		this.#canvas.close();
		this.detail.picture.close();
	}
}

/** The same change, told in fractions of a part of the photo. */
function within(change: Retouch, part: PhotoPart): Retouch {
	const across = (x: number) => (x - part.x) / part.width;
	const down = (y: number) => (y - part.y) / part.height;
	if (change.kind === "repaint")
		return {
			...change,
			left: across(change.left),
			top: down(change.top),
			width: change.width / part.width,
			height: change.height / part.height,
		};
	if (!("mesh" in change)) return change;
	const mesh: FaceMesh = change.mesh.map(({ x, y, z }) => ({
		x: across(x),
		y: down(y),
		z: z / part.width,
	}));
	return change.kind === "lighting"
		? { ...change, mesh, x: across(change.x), y: down(change.y) }
		: { ...change, mesh };
}
