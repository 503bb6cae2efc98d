/*
 * Compiles a fragment shader together with one shared vertex shader and draws quads with it. The
 * constructor only starts compiling and linking; `check` asks for the outcome and throws if
 * linking failed. To draw, call `use` first, then the setters, then `drawQuad`, since uniforms go
 * to whichever program is current in the context. Uniform values stay with the program between
 * draws, while textures are bound to units that all programs of the context share.
 */
import { identity, type Matrix } from "../matrix.ts";

/**
 * No vertex buffer is needed: the vertex numbers 0 to 3 become the corners (0,0), (1,0), (0,1) and
 * (1,1), in the order of a triangle strip.
 */
const vertexShader = `#version 300 es
// The unit square, placed on the target and read from somewhere in a picture.
uniform mat3 uPlace;
uniform mat3 uSource;
out highp vec2 vSource;
out highp vec2 vCell;
void main() {
	vCell = vec2(gl_VertexID & 1, gl_VertexID >> 1);
	vSource = (uSource * vec3(vCell, 1.0)).xy;
	gl_Position = vec4((uPlace * vec3(vCell, 1.0)).xy, 0.0, 1.0);
}`;

/** The unit square over the whole target. */
const fullTarget: Matrix = [2, 0, 0, 0, 2, 0, -1, -1, 1];

/**
 * A fragment shader that draws one quad at a time. Browsers compile it beside other
 * work, until `check` or the first drawing waits for it.
 */
export class GlProgram {
	private readonly program: WebGLProgram;
	private readonly locations = new Map<string, WebGLUniformLocation | null>();
	private isChecked = false;

	constructor(
		private readonly gl: WebGL2RenderingContext,
		fragmentShader: string,
	) {
		this.program = gl.createProgram();
		const shaders = [
			[gl.VERTEX_SHADER, vertexShader],
			[gl.FRAGMENT_SHADER, fragmentShader],
		] as const;
		for (const [kind, source] of shaders) {
			const shader = gl.createShader(kind);
			if (!shader) throw new Error("The graphics context is lost.");
			gl.shaderSource(shader, source);
			gl.compileShader(shader);
			gl.attachShader(this.program, shader);
			// An attached shader is only marked for deletion, so `check` can still read its log,
			// and it goes away with the program.
			gl.deleteShader(shader);
		}
		gl.linkProgram(this.program);
	}

	/** Throws with the compiler's words if the shader is broken. */
	check(): void {
		const { gl, program } = this;
		if (this.isChecked) return;
		// Set before the outcome is known: a broken shader throws on the first call only, so the
		// caller has to remember the failure.
		this.isChecked = true;
		// Asking for the link status waits for the compiler. A lost context also reports failure,
		// which says nothing about the shader.
		if (gl.getProgramParameter(program, gl.LINK_STATUS) || gl.isContextLost())
			return;
		const reasons = (gl.getAttachedShaders(program) ?? [])
			.map((shader) => gl.getShaderInfoLog(shader))
			.filter(Boolean);
		throw new Error(`Shader does not compile: ${reasons.join("\n")}`);
	}

	private location(name: string): WebGLUniformLocation | null {
		let location = this.locations.get(name);
		// `null` is a remembered answer too: the linked program has no such uniform, so it isn't
		// asked again.
		if (location === undefined) {
			location = this.gl.getUniformLocation(this.program, name);
			this.locations.set(name, location);
		}
		return location;
	}

	use(): this {
		this.gl.useProgram(this.program);
		return this;
	}

	/** One to four numbers, or a matrix of nine. */
	set(name: string, ...values: number[]): this {
		const location = this.location(name);
		// Uniforms that a shader doesn't use are skipped, so callers can set the same names for
		// every shader.
		if (!location) return this;
		const { gl } = this;
		if (values.length === 1) gl.uniform1f(location, values[0] as number);
		else if (values.length === 2) gl.uniform2fv(location, values);
		else if (values.length === 3) gl.uniform3fv(location, values);
		else if (values.length === 4) gl.uniform4fv(location, values);
		else gl.uniformMatrix3fv(location, false, values);
		return this;
	}

	/** Values that came with a shader of unknown make, by the types it declares. */
	setDeclared(values: Readonly<Record<string, unknown>>): this {
		const { gl, program } = this;
		const count = gl.getProgramParameter(program, gl.ACTIVE_UNIFORMS) as number;
		for (let i = 0; i < count; i++) {
			const uniform = gl.getActiveUniform(program, i);
			const value = uniform && values[uniform.name];
			if (!uniform || value === undefined) continue;
			// Single values become a list of one, and `true` becomes 1.
			const numbers = (Array.isArray(value) ? value : [value]).map(Number);
			const location = this.location(uniform.name);
			if (uniform.type === gl.FLOAT) gl.uniform1f(location, numbers[0] ?? 0);
			else if (uniform.type === gl.FLOAT_VEC2)
				gl.uniform2fv(location, numbers.slice(0, 2));
			else if (uniform.type === gl.FLOAT_VEC3)
				gl.uniform3fv(location, numbers.slice(0, 3));
			else if (uniform.type === gl.FLOAT_VEC4)
				gl.uniform4fv(location, numbers.slice(0, 4));
			else gl.uniform1i(location, numbers[0] ?? 0);
		}
		return this;
	}

	setTexture(
		name: string,
		unit: number,
		texture: WebGLTexture,
		shape: "2d" | "3d" = "2d",
	): this {
		const location = this.location(name);
		if (!location) return this;
		const { gl } = this;
		gl.activeTexture(gl.TEXTURE0 + unit);
		gl.bindTexture(shape === "3d" ? gl.TEXTURE_3D : gl.TEXTURE_2D, texture);
		// A sampler uniform takes the number of the unit, not the texture.
		gl.uniform1i(location, unit);
		return this;
	}

	drawQuad(place: Matrix = fullTarget, source: Matrix = identity): void {
		this.set("uPlace", ...place).set("uSource", ...source);
		this.gl.drawArrays(this.gl.TRIANGLE_STRIP, 0, 4);
	}
}
