import { GlProgram } from "./graphics/glProgram.ts";
import { createTexture } from "./graphics/target.ts";
import type { Matrix } from "./matrix.ts";

/** Whether a video's highlights are brighter than white is on a screen. */
export function isHdr(
	image: ImageBitmap | Pick<VideoFrame, "colorSpace">,
): boolean {
	const transfer: string | null =
		"colorSpace" in image ? image.colorSpace.transfer : null;
	return transfer === "hlg" || transfer === "pq";
}

/**
 * Up to paper colours stay as they are, so that a clip matches the one beside it.
 * Highlights, up to twice as bright, share what is left above it.
 */
const shader = `#version 300 es
precision highp float;
uniform sampler2D uPicture;
in vec2 vSource;
out vec4 color;
const float knee = 0.85;
const float brightest = (2.0 - knee) / (1.0 - knee);
void main() {
	vec3 light = max(texture(uPicture, vSource).rgb, 0.0);
	float most = max(light.r, max(light.g, light.b));
	float above = min((most - knee) / (1.0 - knee), brightest);
	float pressed = knee + (1.0 - knee) * above / (1.0 + above) * (1.0 + 1.0 / brightest);
	color = vec4(above > 0.0 ? light * pressed / most : light, 1.0);
}`;

/** Draws HDR pictures with the colours of ordinary screens. */
export class ToneMapper {
	private readonly program: GlProgram;
	private readonly bright: WebGLTexture;
	private readonly framebuffer: WebGLFramebuffer;

	constructor(private readonly gl: WebGL2RenderingContext) {
		this.program = new GlProgram(gl, shader);
		this.bright = createTexture(gl);
		this.framebuffer = gl.createFramebuffer();
	}

	/** Puts the picture into a texture, which gets its size where it is new. */
	map(frame: VideoFrame, into: WebGLTexture, isNew: boolean): void {
		const { gl } = this;
		const { displayWidth: width, displayHeight: height } = frame;
		gl.activeTexture(gl.TEXTURE0);
		gl.bindTexture(gl.TEXTURE_2D, into);
		if (isNew) gl.texStorage2D(gl.TEXTURE_2D, 1, gl.RGBA8, width, height);
		gl.bindFramebuffer(gl.FRAMEBUFFER, this.framebuffer);
		gl.framebufferTexture2D(
			gl.FRAMEBUFFER,
			gl.COLOR_ATTACHMENT0,
			gl.TEXTURE_2D,
			into,
			0,
		);
		this.draw(frame);
		gl.bindTexture(gl.TEXTURE_2D, into);
	}

	/** Draws the picture on what is bound, which has its size. */
	draw(frame: VideoFrame, place?: Matrix): void {
		const { gl } = this;
		gl.activeTexture(gl.TEXTURE0);
		gl.bindTexture(gl.TEXTURE_2D, this.bright);
		// Numbers of this kind go on above white; in bytes browsers cut it off there.
		gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA16F, gl.RGBA, gl.HALF_FLOAT, frame);
		gl.viewport(0, 0, frame.displayWidth, frame.displayHeight);
		gl.disable(gl.BLEND);
		this.program.use().setTexture("uPicture", 0, this.bright).drawQuad(place);
	}

	delete(): void {
		this.gl.deleteTexture(this.bright);
		this.gl.deleteFramebuffer(this.framebuffer);
	}
}

/** The whole canvas, whose rows begin at the bottom. */
const upsideDown: Matrix = [2, 0, 0, 0, -2, 0, -1, 1, 1];

let shared: { gl: WebGL2RenderingContext; mapper: ToneMapper } | undefined;

/** An HDR picture with the colours of ordinary screens, for whoever draws without WebGL. */
export function withinWhite(frame: VideoFrame): ImageBitmap {
	if (!shared || shared.gl.isContextLost()) {
		const gl = new OffscreenCanvas(1, 1).getContext("webgl2");
		if (!gl) throw new Error("This device can't show HDR videos (no WebGL 2).");
		shared = { gl, mapper: new ToneMapper(gl) };
	}
	const canvas = shared.gl.canvas as OffscreenCanvas;
	canvas.width = frame.displayWidth;
	canvas.height = frame.displayHeight;
	shared.mapper.draw(frame, upsideDown);
	return canvas.transferToImageBitmap();
}
