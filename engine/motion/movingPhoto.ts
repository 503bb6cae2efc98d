import { fillTexture } from "../render/graphics/fillTexture.ts";
import { createTexture, type Surface } from "../render/graphics/target.ts";
import { GraphicsLostError } from "../render/graphicsLostError.ts";
import type { View } from "./cameraWay.ts";
import { type Depths, rowsOf } from "./depths.ts";

const vertexShader = `#version 300 es
in vec2 aSource;
// Of its place, and of its row.
in vec2 aDepths;
// Left, top and size of the farthest and of the nearest things.
uniform vec3 uFar, uNear;
out highp vec2 vSource;
void main() {
	vec3 across = mix(uFar, uNear, aDepths.x);
	vec3 down = mix(uFar, uNear, aDepths.y);
	vec2 at = vec2(across.x + across.z * aSource.x, down.y + down.z * aSource.y);
	vSource = aSource;
	gl_Position = vec4(2.0 * at.x - 1.0, 1.0 - 2.0 * at.y, 0.0, 1.0);
}`;
const fragmentShader = `#version 300 es
precision mediump float;
in highp vec2 vSource;
uniform sampler2D uPhoto;
out vec4 outColor;
void main() { outColor = vec4(texture(uPhoto, vSource).rgb, 1.0); }`;

/** Draws a photo as a camera sees it that moves before it: near things go further than others. */
export class MovingPhoto {
	readonly #gl: WebGL2RenderingContext;
	readonly #program: WebGLProgram;
	readonly #photo: WebGLTexture;
	#corners = 0;

	constructor(gl: WebGL2RenderingContext, photo: ImageBitmap) {
		this.#gl = gl;
		this.#program = programOf(gl);
		this.#photo = createTexture(gl);
		fillTexture(gl, photo);
	}

	/** How near things are; it may be set again. */
	setDepths(depths: Depths): void {
		const { width, height, values } = depths;
		const rows = rowsOf(depths);
		const gl = this.#gl;
		const places = new Float32Array(values.length * 4);
		for (const [at, depth] of values.entries()) {
			const row = Math.floor(at / width);
			places.set(
				[
					(at % width) / (width - 1),
					row / (height - 1),
					depth,
					rows[row] as number,
				],
				at * 4,
			);
		}
		const corners: number[] = [];
		for (let y = 0; y < height - 1; y++)
			for (let x = 0; x < width - 1; x++) {
				const at = y * width + x;
				const below = at + width;
				corners.push(at, at + 1, below, below, at + 1, below + 1);
			}
		this.#corners = corners.length;
		gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer());
		gl.bufferData(gl.ARRAY_BUFFER, places, gl.STATIC_DRAW);
		gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, gl.createBuffer());
		gl.bufferData(
			gl.ELEMENT_ARRAY_BUFFER,
			Uint16Array.from(corners),
			gl.STATIC_DRAW,
		);
		const give = (name: string, numbers: number, from: number) => {
			const place = gl.getAttribLocation(this.#program, name);
			gl.enableVertexAttribArray(place);
			gl.vertexAttribPointer(place, numbers, gl.FLOAT, false, 16, from);
		};
		give("aSource", 2, 0);
		give("aDepths", 2, 8);
	}

	draw({ far, near }: View, { width, height, framebuffer }: Surface): void {
		const gl = this.#gl;
		gl.bindFramebuffer(gl.FRAMEBUFFER, framebuffer);
		gl.viewport(0, 0, width, height);
		gl.useProgram(this.#program);
		gl.bindTexture(gl.TEXTURE_2D, this.#photo);
		for (const [name, { left, top, size }] of [
			["uFar", far],
			["uNear", near],
		] as const)
			gl.uniform3f(gl.getUniformLocation(this.#program, name), left, top, size);
		gl.drawElements(gl.TRIANGLES, this.#corners, gl.UNSIGNED_SHORT, 0);
	}
}

function programOf(gl: WebGL2RenderingContext): WebGLProgram {
	const program = gl.createProgram();
	for (const [kind, source] of [
		[gl.VERTEX_SHADER, vertexShader],
		[gl.FRAGMENT_SHADER, fragmentShader],
	] as const) {
		const shader = gl.createShader(kind);
		if (!shader) throw new GraphicsLostError();
		gl.shaderSource(shader, source);
		gl.compileShader(shader);
		gl.attachShader(program, shader);
	}
	gl.linkProgram(program);
	return program;
}
