import { i420Size, writeI420 } from "./i420.ts";
import type { Target, Targets } from "./target.ts";

export interface FrameTiming {
	/** In microseconds. */
	timestamp: number;
	duration: number;
}

/** Brings drawn pictures back from the graphics side while the next ones are drawn. */
export class FrameReader {
	private readonly freeBuffers: WebGLBuffer[] = [];
	private target?: Target;
	// New memory for each picture would cost more than filling it.
	private pixels = new Uint32Array();
	private planes = new Uint8Array();

	constructor(
		private readonly gl: WebGL2RenderingContext,
		private readonly targets: Targets,
	) {}

	/** Where to draw what shall be read; a canvas itself is read many times slower. */
	surface(width: number, height: number): Target {
		const { target } = this;
		if (target?.width === width && target.height === height) return target;
		if (target) this.targets.give(target);
		this.target = this.targets.take(width, height);
		return this.target;
	}

	/** What is on the surface now. Both of its sides are even, as encoders need them. */
	async read(timing: FrameTiming): Promise<VideoFrame> {
		const { gl, target } = this;
		if (!target) throw new Error("Nothing has been drawn yet.");
		const { width, height } = target;
		const buffer = this.freeBuffers.pop() ?? gl.createBuffer();
		gl.bindFramebuffer(gl.FRAMEBUFFER, target.framebuffer);
		gl.bindBuffer(gl.PIXEL_PACK_BUFFER, buffer);
		gl.bufferData(gl.PIXEL_PACK_BUFFER, width * height * 4, gl.STREAM_READ);
		gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, 0);
		gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null);
		await this.finished();

		if (this.pixels.length !== width * height) {
			this.pixels = new Uint32Array(width * height);
			this.planes = new Uint8Array(i420Size(width, height));
		}
		gl.bindBuffer(gl.PIXEL_PACK_BUFFER, buffer);
		gl.getBufferSubData(gl.PIXEL_PACK_BUFFER, 0, this.pixels);
		gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null);
		this.freeBuffers.push(buffer);
		writeI420(this.pixels, width, height, this.planes);
		return new VideoFrame(this.planes, {
			format: "I420",
			codedWidth: width,
			codedHeight: height,
			colorSpace: {
				primaries: "bt709",
				transfer: "bt709",
				matrix: "bt709",
				fullRange: false,
			},
			...timing,
		});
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
