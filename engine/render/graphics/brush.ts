import type { CropFields } from "../../protocol/stack.ts";
import { LookError } from "../lookError.ts";
import type { Matrix } from "../matrix.ts";
import { isUpright, sourceArea } from "../placement.ts";
import { GlProgram } from "./glProgram.ts";
import { type ColorStep, pictureShader, setPicture } from "./pictureShader.ts";
import type { Drawable } from "./pictureTexture.ts";
import { type Surface, type Target, Targets } from "./target.ts";

interface PictureLook {
	colors?: readonly ColorStep[];
	opacity?: number;
	blend?: boolean;
	/** Where each place of the picture is taken from, if not from itself. */
	view?: Matrix;
}

/**
 * Pictures that are bound to a unit from here on are read pixel by pixel: without a graphics
 * card, that takes half the time of what lies between the pixels.
 */
export const pixelUnits = 16;

/** Draws single pictures on surfaces, and keeps the shaders that it has compiled. */
export class Brush {
	readonly targets: Targets;
	private readonly programs = new Map<string, GlProgram | undefined>();

	constructor(
		private readonly gl: WebGL2RenderingContext,
		/** Fails where something can't be drawn, instead of leaving it out. */
		readonly isStrict: boolean,
	) {
		this.targets = new Targets(gl);
		gl.disable(gl.DITHER);
		gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA);
		const pixels = gl.createSampler();
		for (const side of [gl.TEXTURE_WRAP_S, gl.TEXTURE_WRAP_T])
			gl.samplerParameteri(pixels, side, gl.CLAMP_TO_EDGE);
		for (const filter of [gl.TEXTURE_MIN_FILTER, gl.TEXTURE_MAG_FILTER])
			gl.samplerParameteri(pixels, filter, gl.NEAREST);
		for (let unit = pixelUnits; unit < 2 * pixelUnits; unit++)
			gl.bindSampler(unit, pixels);
	}

	/** Has a shader compiled that will soon be needed. */
	prepare(fragmentShader: string): void {
		if (!this.programs.has(fragmentShader))
			this.programs.set(fragmentShader, new GlProgram(this.gl, fragmentShader));
	}

	/** If it doesn't compile: undefined, with a note in the log the first time. */
	program(fragmentShader: string): GlProgram | undefined {
		this.prepare(fragmentShader);
		const program = this.programs.get(fragmentShader);
		try {
			program?.check();
			return program;
		} catch (cause) {
			if (this.isStrict) throw new LookError("A shader is broken.", { cause });
			console.warn("A shader is left out", cause);
			this.programs.set(fragmentShader, undefined);
			return undefined;
		}
	}

	/** `blend`: what is drawn lies over what is there, instead of replacing it. */
	drawOn(surface: Surface, blend: boolean): void {
		const { gl } = this;
		gl.bindFramebuffer(gl.FRAMEBUFFER, surface.framebuffer);
		gl.viewport(0, 0, surface.width, surface.height);
		if (blend) gl.enable(gl.BLEND);
		else gl.disable(gl.BLEND);
	}

	clear(surface: Surface, alpha: 0 | 1): void {
		this.drawOn(surface, false);
		this.gl.clearColor(0, 0, 0, alpha);
		this.gl.clear(this.gl.COLOR_BUFFER_BIT);
	}

	/** A see-through target; whoever takes it gives it back to `targets`. */
	emptyTarget({ width, height }: { width: number; height: number }): Target {
		const target = this.targets.take(width, height);
		this.clear(target, 0);
		return target;
	}

	/**
	 * Puts part of a picture somewhere on a surface. `blend`: over what is there; an empty
	 * surface takes it faster without.
	 */
	drawPicture(
		picture: Drawable,
		crop: CropFields,
		place: Matrix,
		surface: Surface,
		{ colors = [], opacity = 1, blend = true, view }: PictureLook = {},
	): void {
		const program = this.program(
			pictureShader(picture.layout, colors, !isUpright(place)),
		);
		if (!program) return;
		this.drawOn(surface, blend);
		setPicture(program.use(), picture, colors, opacity);
		program.drawQuad(
			place,
			sourceArea(crop, picture.rotation, picture.flipped, view),
		);
	}
}

/** A drawn picture as something to draw: its rows run from bottom to top. */
export const drawableOf = (
	target: Target,
	shown: { width: number; height: number } = target,
): Drawable => ({
	layout: "rgba",
	textures: [target.texture],
	rotation: 180,
	flipped: true,
	width: shown.width,
	height: shown.height,
	version: 0,
});
