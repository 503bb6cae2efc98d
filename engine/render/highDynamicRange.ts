import { GlProgram } from "./graphics/glProgram.ts";
import { createTexture } from "./graphics/target.ts";

/** Whether a video's highlights are brighter than white is on a screen. */
export function isHdr(image: VideoFrame | ImageBitmap): boolean {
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
		gl.bindTexture(gl.TEXTURE_2D, this.bright);
		// Numbers of this kind go on above white; in bytes browsers cut it off there.
		gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA16F, gl.RGBA, gl.HALF_FLOAT, frame);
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
		gl.viewport(0, 0, width, height);
		gl.disable(gl.BLEND);
		this.program.use().setTexture("uPicture", 0, this.bright).drawQuad();
		gl.bindTexture(gl.TEXTURE_2D, into);
	}

	delete(): void {
		this.gl.deleteTexture(this.bright);
		this.gl.deleteFramebuffer(this.framebuffer);
	}
}
