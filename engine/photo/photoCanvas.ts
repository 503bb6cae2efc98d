import { Brush } from "../render/brush.ts";
import type { Pass } from "../render/framePlan.ts";
import { LutTextures } from "../render/lutTextures.ts";
import { Passes } from "../render/passes.ts";
import { PictureTexture } from "../render/pictureTexture.ts";
import { placeClip } from "../render/placement.ts";
import type { Surface } from "../render/target.ts";

const whole = {
	...{ positionX: 0, positionY: 0, scale: 1, rotation: 0, mirrored: false },
	...{ cropLeft: 0, cropTop: 0, cropRight: 1, cropBottom: 1 },
};

/** Draws one photo over a whole canvas, with looks; a film's looks look the same here. */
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

	draw(
		looks: readonly Pass[],
		{ width, height }: { width: number; height: number },
	): void {
		const { canvas } = this;
		if (!this.#photo.width || !width || !height) return;
		if (canvas.width !== width) canvas.width = width;
		if (canvas.height !== height) canvas.height = height;
		const surface: Surface = { width, height, framebuffer: null };
		const steps = this.#passes.stepsOf(looks);
		const [first] = steps;
		// Colours change on the way, which saves drawing the whole photo again.
		const colors = first?.kind === "colors" ? first.steps : [];
		const remaining = steps.slice(colors.length ? 1 : 0);
		const place = placeClip(this.#photo, whole, surface);
		const look = { colors, blend: false };
		this.#brush.clear(surface, 0);
		if (remaining.length) {
			const target = this.#brush.emptyTarget(surface);
			this.#brush.drawPicture(this.#photo, whole, place, target, look);
			this.#passes.run(target, remaining, surface);
		} else this.#brush.drawPicture(this.#photo, whole, place, surface, look);
		this.#brush.targets.tidy();
	}

	/** Gives everything back that the graphics card holds for it. */
	close(): void {
		this.#gl.getExtension("WEBGL_lose_context")?.loseContext();
	}
}
