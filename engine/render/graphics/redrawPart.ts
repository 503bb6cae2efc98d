import { cutPicture } from "../../media/cutPicture.ts";
import { GraphicsLostError } from "../graphicsLostError.ts";
import type { Area } from "../placement.ts";
import { fillTexture } from "./fillTexture.ts";
import { GlProgram } from "./glProgram.ts";
import { createTexture } from "./target.ts";

/** Every phone's graphics card holds pictures of this size. */
const largestTile = 2048;

/** What a shader reads besides the photo: it covers the part that is redrawn. */
export type Layer =
	| OffscreenCanvas
	/** Two numbers for each cell, row by row. */
	| { width: number; height: number; numbers: Float32Array };

interface Redrawing {
	/** In whole pixels of the photo. */
	part: Area;
	/** How far from a pixel the shader reads the photo, in pixels. */
	reach?: number;
	/**
	 * GLSL with a function `vec4 redraw(vec2 place)` that gives the new colour of a place.
	 * Places are fractions of the part, from its top left corner; so is what `photoAt` and
	 * `sharpPhotoAt` take. Colours are premultiplied.
	 */
	shader: string;
	layers?: Readonly<Record<string, Layer>>;
	values?: Readonly<Record<string, readonly number[]>>;
}

const shaderHead = `#version 300 es
precision highp float;
precision highp sampler2D;
in highp vec2 vSource;
uniform sampler2D uPhoto;
// Where the pixels at hand lie in the part, and how many they are.
uniform vec4 uHeld;
uniform vec2 uHeldSize;
out vec4 outColor;
vec4 photoAt(vec2 place) {
	return texture(uPhoto, (place - uHeld.xy) / uHeld.zw);
}
// Between pixels, skin and hair stay as crisp as they are on them.
vec4 sharpPhotoAt(vec2 place) {
	vec2 at = (place - uHeld.xy) / uHeld.zw * uHeldSize;
	vec2 middle = floor(at - 0.5) + 0.5;
	vec2 f = at - middle;
	vec2 w0 = f * (-0.5 + f * (1.0 - 0.5 * f));
	vec2 w1 = 1.0 + f * f * (-2.5 + 1.5 * f);
	vec2 w2 = f * (0.5 + f * (2.0 - 1.5 * f));
	vec2 w3 = f * f * (-0.5 + 0.5 * f);
	vec2 w12 = w1 + w2;
	vec2 p0 = (middle - 1.0) / uHeldSize;
	vec2 p12 = (middle + w2 / w12) / uHeldSize;
	vec2 p3 = (middle + 2.0) / uHeldSize;
	vec4 sum = texture(uPhoto, p12) * w12.x * w12.y
		+ texture(uPhoto, vec2(p0.x, p12.y)) * w0.x * w12.y
		+ texture(uPhoto, vec2(p3.x, p12.y)) * w3.x * w12.y
		+ texture(uPhoto, vec2(p12.x, p0.y)) * w12.x * w0.y
		+ texture(uPhoto, vec2(p12.x, p3.y)) * w12.x * w3.y;
	float weight = w12.x * w12.y + (w0.x + w3.x) * w12.y + w12.x * (w0.y + w3.y);
	vec4 color = clamp(sum / weight, 0.0, 1.0);
	return vec4(min(color.rgb, color.a), color.a);
}
`;

const shaderEnd = `
void main() {
	outColor = redraw(vSource);
}`;

/** The graphics side of all retouching; it begins anew when a phone has taken it away. */
let workshop: Workshop | undefined;

/** The photo with a part that a shader has painted anew; the rest stays as it is. */
export async function redrawPart(
	photo: ImageBitmap,
	{ part, ...redrawing }: Redrawing,
): Promise<ImageBitmap> {
	const canvas = new OffscreenCanvas(photo.width, photo.height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(photo, 0, 0);
	if (workshop?.isLost) workshop = undefined;
	workshop ??= new Workshop();
	for (const tile of tilesOf(part)) {
		const picture = await workshop.draw(photo, part, tile, redrawing);
		// See-through pixels replace what was there, too.
		context.clearRect(tile.left, tile.top, tile.width, tile.height);
		context.drawImage(picture, tile.left, tile.top);
		picture.close();
	}
	return canvas.transferToImageBitmap();
}

function* tilesOf({ left, top, width, height }: Area): Generator<Area> {
	for (let y = 0; y < height; y += largestTile)
		for (let x = 0; x < width; x += largestTile)
			yield {
				left: left + x,
				top: top + y,
				width: Math.min(largestTile, width - x),
				height: Math.min(largestTile, height - y),
			};
}

class Workshop {
	readonly #canvas = new OffscreenCanvas(1, 1);
	readonly #gl: WebGL2RenderingContext;
	readonly #programs = new Map<string, GlProgram>();
	readonly #textures = new Map<string, WebGLTexture>();
	/** The photo's pixels on the graphics card: a moving finger needs the same ones again. */
	#held?: { photo: ImageBitmap; area: Area };

	constructor() {
		const gl = this.#canvas.getContext("webgl2", {
			antialias: false,
			depth: false,
		});
		if (!gl) throw new Error("This device can't retouch photos (no WebGL 2).");
		this.#gl = gl;
		gl.disable(gl.DITHER);
	}

	get isLost(): boolean {
		return this.#gl.isContextLost();
	}

	async draw(
		photo: ImageBitmap,
		part: Area,
		tile: Area,
		{ reach = 0, shader, layers = {}, values = {} }: Omit<Redrawing, "part">,
	): Promise<ImageBitmap> {
		const gl = this.#gl;
		const held = await this.#hold(photo, grown(tile, reach + 2, photo));
		const program = this.#program(shader).use();
		program
			.set("uHeld", ...fractionsOf(held, part))
			.set("uHeldSize", held.width, held.height);
		for (const [name, numbers] of Object.entries(values))
			program.set(name, ...numbers);
		for (const [index, [name, layer]] of Object.entries(layers).entries()) {
			const texture = this.#texture(name);
			// Shaders that have no use for a layer leave another one bound.
			gl.activeTexture(gl.TEXTURE1 + index);
			gl.bindTexture(gl.TEXTURE_2D, texture);
			fill(gl, layer);
			program.setTexture(name, index + 1, texture);
		}
		// The last one, as new textures are made in its place.
		program.setTexture("uPhoto", 0, this.#texture("uPhoto"));
		this.#canvas.width = tile.width;
		this.#canvas.height = tile.height;
		gl.viewport(0, 0, tile.width, tile.height);
		const [x, y, width, height] = fractionsOf(tile, part);
		// The lowest row is drawn first.
		program.drawQuad(undefined, [
			...[width, 0, 0],
			...[0, -height, 0],
			...[x, y + height, 1],
		]);
		const picture = this.#canvas.transferToImageBitmap();
		if (!gl.isContextLost()) return picture;
		picture.close();
		throw new GraphicsLostError();
	}

	/** Brings the pixels of an area to the graphics card; gives the area that it holds. */
	async #hold(photo: ImageBitmap, area: Area): Promise<Area> {
		const held = this.#held;
		if (held?.photo === photo && contains(held.area, area)) return held.area;
		const pixels = await cutPicture(photo, area);
		const gl = this.#gl;
		gl.activeTexture(gl.TEXTURE0);
		gl.bindTexture(gl.TEXTURE_2D, this.#texture("uPhoto"));
		fillTexture(gl, pixels);
		pixels.close();
		this.#held = { photo, area };
		return area;
	}

	#program(shader: string): GlProgram {
		const known = this.#programs.get(shader);
		if (known) return known;
		const program = new GlProgram(this.#gl, shaderHead + shader + shaderEnd);
		program.check();
		this.#programs.set(shader, program);
		return program;
	}

	#texture(name: string): WebGLTexture {
		const known = this.#textures.get(name);
		if (known) return known;
		const texture = createTexture(this.#gl);
		this.#textures.set(name, texture);
		return texture;
	}
}

/** Gives the bound texture its content. */
function fill(gl: WebGL2RenderingContext, layer: Layer): void {
	if (layer instanceof OffscreenCanvas) fillTexture(gl, layer);
	else
		gl.texImage2D(
			gl.TEXTURE_2D,
			0,
			gl.RG16F,
			layer.width,
			layer.height,
			0,
			gl.RG,
			gl.FLOAT,
			layer.numbers,
		);
}

/** An area with a margin, as far as there is photo. */
function grown(
	{ left, top, width, height }: Area,
	margin: number,
	photo: ImageBitmap,
): Area {
	const from = (at: number) => Math.max(0, Math.floor(at - margin));
	const to = (at: number, end: number) => Math.min(end, Math.ceil(at + margin));
	const [x, y] = [from(left), from(top)];
	return {
		left: x,
		top: y,
		width: to(left + width, photo.width) - x,
		height: to(top + height, photo.height) - y,
	};
}

const contains = (outer: Area, inner: Area) =>
	outer.left <= inner.left &&
	outer.top <= inner.top &&
	outer.left + outer.width >= inner.left + inner.width &&
	outer.top + outer.height >= inner.top + inner.height;

/** Left, top, width and height of an area as fractions of another. */
const fractionsOf = (area: Area, of: Area) =>
	[
		(area.left - of.left) / of.width,
		(area.top - of.top) / of.height,
		area.width / of.width,
		area.height / of.height,
	] as const;
