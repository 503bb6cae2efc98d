import type { Brush } from "./brush.ts";
import type { Surface, Target } from "./target.ts";

/**
 * Packs a picture into the layout that encoders take: luma, then both colour
 * differences at half the size, four values in each pixel of the target.
 */
const packShader = `#version 300 es
precision highp float;
precision highp int;
uniform sampler2D uPicture;
uniform ivec2 uSize;
uniform int uStride;
out vec4 outValues;

const vec3 luma = vec3(0.2126, 0.7152, 0.0722) * (219.0 / 255.0);

float lumaAt(int x, int y) {
	// Pictures are drawn from bottom to top.
	vec3 color = texelFetch(uPicture, ivec2(min(x, uSize.x - 1), uSize.y - 1 - y), 0).rgb;
	return dot(color, luma) + 16.0 / 255.0;
}

float differenceAt(int x, int y, vec3 weights) {
	// Between four pixels, so that reading one place gives their mean.
	vec2 corner = vec2(min(x * 2 + 1, uSize.x - 1), uSize.y - 1 - y * 2);
	vec3 color = texture(uPicture, corner / vec2(uSize)).rgb;
	return dot(color, weights) + 128.0 / 255.0;
}

void main() {
	ivec2 at = ivec2(gl_FragCoord.xy);
	if (at.y < uSize.y) {
		int x = at.x * 4;
		outValues = vec4(lumaAt(x, at.y), lumaAt(x + 1, at.y), lumaAt(x + 2, at.y), lumaAt(x + 3, at.y));
		return;
	}
	int perRow = uStride / 8;
	int index = (at.y - uSize.y) * (uStride / 4) + at.x;
	int planeSize = perRow * (uSize.y / 2);
	bool isBlue = index < planeSize;
	if (!isBlue) index -= planeSize;
	int x = (index % perRow) * 4;
	int y = index / perRow;
	vec3 weights = (isBlue
		? vec3(-0.2126, -0.7152, 0.9278) / 1.8556
		: vec3(0.7874, -0.7152, -0.0722) / 1.5748) * (224.0 / 255.0);
	outValues = vec4(
		differenceAt(x, y, weights),
		differenceAt(x + 1, y, weights),
		differenceAt(x + 2, y, weights),
		differenceAt(x + 3, y, weights));
}`;

/** Brings drawn pictures back from the graphics side while the next ones are drawn. */
export class FrameReader {
	private readonly freeBuffers: WebGLBuffer[] = [];
	private picture?: Target;
	private packed?: Target;

	constructor(
		private readonly gl: WebGL2RenderingContext,
		private readonly brush: Brush,
	) {}

	/** Sizes are even, as encoders need them. */
	async read(drawn: Surface, timing: VideoFrameTiming): Promise<VideoFrame> {
		const { gl } = this;
		const { width, height } = drawn;
		const stride = Math.ceil(width / 8) * 8;
		const rows = height + Math.ceil(height / 2);
		this.pack(drawn, stride, rows);

		const buffer = this.freeBuffers.pop() ?? gl.createBuffer();
		gl.bindBuffer(gl.PIXEL_PACK_BUFFER, buffer);
		gl.bufferData(gl.PIXEL_PACK_BUFFER, stride * rows, gl.STREAM_READ);
		gl.readPixels(0, 0, stride / 4, rows, gl.RGBA, gl.UNSIGNED_BYTE, 0);
		gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null);
		await this.finished();

		const bytes = new Uint8Array(stride * rows);
		gl.bindBuffer(gl.PIXEL_PACK_BUFFER, buffer);
		gl.getBufferSubData(gl.PIXEL_PACK_BUFFER, 0, bytes);
		gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null);
		this.freeBuffers.push(buffer);
		const lumaSize = stride * height;
		const differenceSize = (stride / 2) * (height / 2);
		const layout: VideoFrameBufferInit & { transfer: ArrayBuffer[] } = {
			format: "I420",
			codedWidth: width,
			codedHeight: height,
			layout: [
				{ offset: 0, stride },
				{ offset: lumaSize, stride: stride / 2 },
				{ offset: lumaSize + differenceSize, stride: stride / 2 },
			],
			colorSpace: {
				primaries: "bt709",
				transfer: "bt709",
				matrix: "bt709",
				fullRange: false,
			},
			transfer: [bytes.buffer],
			...timing,
		};
		return new VideoFrame(bytes, layout);
	}

	private pack(drawn: Surface, stride: number, rows: number): void {
		const { gl, brush } = this;
		const { width, height } = drawn;
		this.picture = this.resized(this.picture, width, height);
		this.packed = this.resized(this.packed, stride / 4, rows);
		gl.bindFramebuffer(gl.READ_FRAMEBUFFER, drawn.framebuffer);
		gl.bindFramebuffer(gl.DRAW_FRAMEBUFFER, this.picture.framebuffer);
		const area = [0, 0, width, height] as const;
		gl.blitFramebuffer(...area, ...area, gl.COLOR_BUFFER_BIT, gl.NEAREST);
		brush.drawOn(this.packed, false);
		brush
			.program(packShader)
			?.use()
			.setTexture("uPicture", 0, this.picture.texture)
			.setDeclared({ uSize: [width, height], uStride: stride })
			.drawQuad();
	}

	private resized(
		target: Target | undefined,
		width: number,
		height: number,
	): Target {
		if (target?.width === width && target.height === height) return target;
		if (target) this.brush.targets.give(target);
		return this.brush.targets.take(width, height);
	}

	/** Resolves once the graphics side has done everything asked of it so far. */
	private async finished(): Promise<void> {
		const { gl } = this;
		const fence = gl.fenceSync(gl.SYNC_GPU_COMMANDS_COMPLETE, 0);
		if (!fence) return;
		gl.flush();
		while (gl.clientWaitSync(fence, 0, 0) === gl.TIMEOUT_EXPIRED)
			await new Promise((resolve) => setTimeout(resolve, 1));
		gl.deleteSync(fence);
	}
}

export interface VideoFrameTiming {
	/** In microseconds. */
	timestamp: number;
	duration: number;
}
