import type { Picture } from "../media/media.ts";
import { evenSide } from "../protocol/evenSide.ts";
import type { EngineFiles } from "../protocol/files.ts";
import { type FramePlan, plainLook } from "../render/framePlan.ts";
import { type Size, wholePicture } from "../render/placement.ts";
import { Renderer } from "../render/renderer.ts";

/** Puts something behind a subject: in the place of a green wall, or of nothing. */
export class BackdropEngine {
	private readonly renderer: Renderer;
	private backdrop?: Picture;
	private pictures = 0;

	constructor(files: EngineFiles) {
		this.renderer = new Renderer(new OffscreenCanvas(2, 2), files.open);
	}

	/** What is seen from now on where the wall was; it covers all of it. */
	setBackdrop(picture: ImageBitmap): void {
		this.backdrop?.close();
		this.backdrop = this.pictureOf(picture);
	}

	/** The picture with its green wall replaced; one without a wall is see-through there. */
	async replaceWall(
		picture: ImageBitmap,
		hasWall = true,
	): Promise<ImageBitmap> {
		const { renderer, backdrop } = this;
		if (!backdrop) return picture;
		const even = (side: number) => evenSide(side, Math.floor);
		const size = { width: even(picture.width), height: even(picture.height) };
		renderer.setSize(size.width, size.height);
		const pictures = new Map([
			["behind", backdrop],
			["before", this.pictureOf(picture)],
		]);
		await renderer.draw(planFor(backdrop, size, hasWall), pictures);
		const frame = await renderer.capture(0, 0);
		picture.close();
		const drawn = await createImageBitmap(frame);
		frame.close();
		return drawn;
	}

	private pictureOf(image: ImageBitmap): Picture {
		const { width, height } = image;
		return {
			image,
			width,
			height,
			// The renderer tells pictures apart by their time.
			rotation: 0,
			flipped: false,
			timeSec: this.pictures++,
			close: () => image.close(),
		};
	}
}

function planFor(backdrop: Size, canvas: Size, hasWall: boolean): FramePlan {
	const [across, down] = [
		canvas.width / backdrop.width,
		canvas.height / backdrop.height,
	];
	return {
		canvas,
		clips: [
			{
				clipId: "behind",
				content: { kind: "picture", key: "behind" },
				transform: {
					positionX: 0,
					positionY: 0,
					rotation: 0,
					mirrored: false,
					// Pictures are fitted inside; this one shall leave no gaps.
					scale: Math.max(across, down) / Math.min(across, down),
					...wholePicture,
				},
				look: plainLook,
			},
		],
		passes: [],
		overlays: [
			{
				id: "before",
				content: { kind: "picture", key: "before" },
				box: { posX: 0, posY: 0, sizeW: 1, sizeH: 1, rotation: 0 },
				crop: wholePicture,
				look: { ...plainLook, chromaKey: hasWall },
			},
		],
		pictures: [
			{ key: "behind", path: "", sourceSec: 0 },
			{ key: "before", path: "", sourceSec: 0 },
		],
		soon: { texts: [], effects: [], transitions: [] },
	};
}
