import type { Target, Targets } from "../graphics/target.ts";
import type { Area } from "../placement.ts";

/** Brings drawn pixels back from the graphics side while the next ones are drawn. */
export class PixelReader {
	private readonly freeBuffers: WebGLBuffer[] = [];
	private target?: Target;
	// New memory for each picture would cost more than filling it.
	private pixels = new Uint32Array();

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

	/**
	 * Part of what is on the surface now, bottom row first. The numbers hold until the
	 * next ones arrive, so use them at once.
	 */
	async read({ left, top, width, height }: Area): Promise<Uint32Array> {
		const { gl, target } = this;
		if (!target) throw new Error("Nothing has been drawn yet.");
		const size = width * height;
		const buffer = this.freeBuffers.pop() ?? gl.createBuffer();
		gl.bindFramebuffer(gl.FRAMEBUFFER, target.framebuffer);
		gl.bindBuffer(gl.PIXEL_PACK_BUFFER, buffer);
		gl.bufferData(gl.PIXEL_PACK_BUFFER, size * 4, gl.STREAM_READ);
		const bottom = target.height - top - height;
		gl.readPixels(left, bottom, width, height, gl.RGBA, gl.UNSIGNED_BYTE, 0);
		gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null);
		await this.finished();

		if (this.pixels.length < size) this.pixels = new Uint32Array(size);
		gl.bindBuffer(gl.PIXEL_PACK_BUFFER, buffer);
		gl.getBufferSubData(gl.PIXEL_PACK_BUFFER, 0, this.pixels, 0, size);
		gl.bindBuffer(gl.PIXEL_PACK_BUFFER, null);
		this.freeBuffers.push(buffer);
		return this.pixels.subarray(0, size);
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
