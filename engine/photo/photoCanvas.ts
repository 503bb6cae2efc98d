import type { Pass } from "../render/framePlan.ts";
import { Brush } from "../render/graphics/brush.ts";
import { fillTexture } from "../render/graphics/fillTexture.ts";
import { LutTextures } from "../render/graphics/lutTextures.ts";
import { pictureShader } from "../render/graphics/pictureShader.ts";
import type { Drawable } from "../render/graphics/pictureTexture.ts";
import {
	createTexture,
	type Surface,
	type Target,
} from "../render/graphics/target.ts";
import { Passes, type Piece } from "../render/passes.ts";
import {
	fitInside,
	placeClip,
	type Size,
	wholePicture,
} from "../render/placement.ts";
import { type PhotoEdit, sizeAfter, wholePhoto } from "./photoEdit.ts";

/** Draws one photo over a whole canvas; a film's looks look the same here. */
export class PhotoCanvas {
	readonly #gl: WebGL2RenderingContext;
	readonly #brush: Brush;
	readonly #passes: Passes;
	readonly #photo: Drawable;
	#overview?: Target;

	constructor(readonly canvas: OffscreenCanvas) {
		const gl = canvas.getContext("webgl2", {
			antialias: false,
			depth: false,
			powerPreference: "high-performance",
		});
		if (!gl) throw new Error("This device can't draw photos (no WebGL 2).");
		this.#gl = gl;
		this.#brush = new Brush(gl, false);
		// Whatever is done to a photo, it is first seen as it is.
		this.#brush.prepare(pictureShader("rgba", [], false));
		this.#passes = new Passes(this.#brush, new LutTextures(gl), true);
		this.#photo = {
			layout: "rgba",
			textures: [createTexture(gl)],
			version: 0,
			rotation: 0,
			flipped: false,
			width: 0,
			height: 0,
		};
	}

	/** The graphics side has failed. Only another canvas can go on. */
	get isLost(): boolean {
		return this.#gl.isContextLost();
	}

	/** Longer pictures can't be drawn here. */
	get longestSide(): number {
		return this.#gl.getParameter(this.#gl.MAX_TEXTURE_SIZE);
	}

	/** Tells the screen what the photo's colours mean. */
	setWide(isWide: boolean): void {
		this.#gl.drawingBufferColorSpace = isWide ? "display-p3" : "srgb";
	}

	/** Takes a photo over, which the caller then closes. */
	take(image: ImageBitmap): void {
		const gl = this.#gl;
		const [texture] = this.#photo.textures as [WebGLTexture];
		gl.activeTexture(gl.TEXTURE0);
		gl.bindTexture(gl.TEXTURE_2D, texture);
		fillTexture(gl, image);
		this.#photo.width = image.width;
		this.#photo.height = image.height;
	}

	/** Whether a pixel changes by more than its own colour. */
	looksAround(look: Pass): boolean {
		return this.#passes
			.stepsOf([look], 1, true)
			.some(({ kind }) => kind !== "colors");
	}

	/** Takes a small copy of a photo over, whose pieces come after it. */
	takeOverview(image: ImageBitmap): void {
		this.take(image);
		const { targets } = this.#brush;
		if (this.#overview) targets.give(this.#overview);
		const overview = this.#brush.emptyTarget(image);
		const place = placeClip(image, transformOf(image, { looks: [] }), overview);
		this.#brush.drawPicture(this.#photo, wholePicture, place, overview);
		this.#overview = overview;
	}

	/**
	 * Draws the photo as an edit makes it; the canvas takes its size. `piece`: where the photo
	 * lies in the larger one whose overview was taken over.
	 */
	draw(edit: PhotoEdit, piece?: Omit<Piece, "overview">): void {
		if (!this.#photo.width) return;
		const size = sizeAfter(this.#photo, edit);
		const { canvas } = this;
		if (canvas.width !== size.width) canvas.width = size.width;
		if (canvas.height !== size.height) canvas.height = size.height;
		const surface: Surface = { ...size, framebuffer: null };
		const steps = this.#passes.stepsOf(edit.looks, 1, piece !== undefined);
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
			const overview = this.#overview;
			this.#passes.run(
				target,
				remaining,
				surface,
				piece && overview && { ...piece, overview },
			);
		} else
			this.#brush.drawPicture(this.#photo, transform, place, surface, look);
		// Pieces are large and not all of one size.
		this.#brush.targets.tidy(piece && 0);
	}

	/** Gives everything back that the graphics card holds for it. */
	close(): void {
		this.#gl.getExtension("WEBGL_lose_context")?.loseContext();
	}
}

/** Lets the part that stays fill the canvas, however it is turned. */
function transformOf(
	photo: Size,
	edit: PhotoEdit,
	to: Size = sizeAfter(photo, edit),
) {
	const { quarterTurns, mirrored, ...crop } = edit.shape ?? wholePhoto;
	const part = sizeAfter(photo, {
		looks: [],
		shape: { ...crop, mirrored, quarterTurns: 0 },
	});
	const isSideways = quarterTurns % 2 === 1;
	const wanted = (isSideways ? to.height : to.width) / part.width;
	const fitted = fitInside(part, to).width / part.width;
	return {
		...crop,
		positionX: 0,
		positionY: 0,
		scale: wanted / fitted,
		rotation: (quarterTurns * Math.PI) / 2,
		mirrored,
	};
}
