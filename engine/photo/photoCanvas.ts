import { Brush } from "../render/brush.ts";
import { GraphicsLostError } from "../render/graphicsLostError.ts";
import { LutTextures } from "../render/lutTextures.ts";
import { Passes } from "../render/passes.ts";
import { PictureTexture } from "../render/pictureTexture.ts";
import { fitInside, placeClip, type Size } from "../render/placement.ts";
import type { Surface } from "../render/target.ts";
import { type PhotoEdit, sizeAfter, wholePhoto } from "./photoEdit.ts";

/** Draws one photo over a whole canvas; a film's looks look the same here. */
export class PhotoCanvas {
	readonly #gl: WebGL2RenderingContext;
	readonly #brush: Brush;
	readonly #passes: Passes;
	readonly #photo: PictureTexture;
	#shown = 0;

	constructor(readonly canvas: OffscreenCanvas) {
		const gl = canvas.getContext("webgl2", {
			antialias: false,
			depth: false,
			powerPreference: "high-performance",
		});
		if (!gl) throw new Error("This device can't draw photos (no WebGL 2).");
		this.#gl = gl;
		this.#brush = new Brush(gl, false);
		this.#passes = new Passes(this.#brush, new LutTextures(gl));
		this.#photo = new PictureTexture(gl, false);
	}

	/** Takes a photo over, which the caller then closes. */
	async take(image: ImageBitmap): Promise<void> {
		const { width, height } = image;
		await this.#photo.update(
			{
				...{ image, width, height, rotation: 0, flipped: false },
				timeSec: ++this.#shown,
				close() {},
			},
			"",
		);
	}

	/** Draws the photo as an edit makes it; the canvas takes its size. */
	draw(edit: PhotoEdit): void {
		if (!this.#photo.width) return;
		const size = sizeAfter(this.#photo, edit);
		const { canvas } = this;
		if (canvas.width !== size.width) canvas.width = size.width;
		if (canvas.height !== size.height) canvas.height = size.height;
		const surface: Surface = { ...size, framebuffer: null };
		const steps = this.#passes.stepsOf(edit.looks);
		const [first] = steps;
		// Colours change on the way, which saves drawing the whole photo again.
		const colors = first?.kind === "colors" ? first.steps : [];
		const remaining = steps.slice(colors.length ? 1 : 0);
		const transform = transformOf(this.#photo, edit, size);
		const place = placeClip(this.#photo, transform, surface);
		const look = { colors, blend: false };
		this.#brush.clear(surface, 0);
		if (remaining.length) {
			const target = this.#brush.emptyTarget(surface);
			this.#brush.drawPicture(this.#photo, transform, place, target, look);
			this.#passes.run(target, remaining, surface);
		} else
			this.#brush.drawPicture(this.#photo, transform, place, surface, look);
		this.#brush.targets.tidy();
	}

	/** What was drawn; fails rather than give an empty picture when the graphics side has. */
	picture(): ImageBitmap {
		const picture = this.canvas.transferToImageBitmap();
		if (!this.#gl.isContextLost()) return picture;
		picture.close();
		throw new GraphicsLostError();
	}

	/** Gives everything back that the graphics card holds for it. */
	close(): void {
		this.#gl.getExtension("WEBGL_lose_context")?.loseContext();
	}
}

/** Lets the part that stays fill the canvas, however it is turned. */
function transformOf(photo: Size, { shape = wholePhoto }: PhotoEdit, to: Size) {
	const { quarterTurns, mirrored, ...crop } = shape;
	const part = sizeAfter(photo, {
		looks: [],
		shape: { ...shape, quarterTurns: 0 },
	});
	const isSideways = quarterTurns % 2 === 1;
	const wanted = (isSideways ? to.height : to.width) / part.width;
	const fitted = fitInside(part, to).width / part.width;
	return {
		...crop,
		...{ positionX: 0, positionY: 0 },
		scale: wanted / fitted,
		rotation: (quarterTurns * Math.PI) / 2,
		mirrored,
	};
}
