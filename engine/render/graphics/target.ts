/** What can be drawn on: the canvas itself, whose framebuffer is null, or a texture. */
export interface Surface {
	width: number;
	height: number;
	framebuffer: WebGLFramebuffer | null;
}

/** A surface whose picture can be read by shaders, bottom row first. */
export interface Target extends Surface {
	texture: WebGLTexture;
}

/** Sizes that have not been needed for so many pictures are let go. */
const usualIdleDrawings = 10;

/** Textures to draw into, used again from frame to frame. */
export class Targets {
	private free: { target: Target; idle: number }[] = [];

	constructor(private readonly gl: WebGL2RenderingContext) {}

	take(width: number, height: number): Target {
		const index = this.free.findIndex(
			({ target }) => target.width === width && target.height === height,
		);
		const [known] = this.free.splice(index, index < 0 ? 0 : 1);
		return known?.target ?? this.create(width, height);
	}

	give(target: Target): void {
		this.free.push({ target, idle: 0 });
	}

	/** Call it once a picture. */
	tidy(mostIdle = usualIdleDrawings): void {
		this.free = this.free.filter((free) => {
			if (++free.idle <= mostIdle) return true;
			this.gl.deleteTexture(free.target.texture);
			this.gl.deleteFramebuffer(free.target.framebuffer);
			return false;
		});
	}

	private create(width: number, height: number): Target {
		const { gl } = this;
		const texture = createTexture(gl);
		gl.texStorage2D(gl.TEXTURE_2D, 1, gl.RGBA8, width, height);
		const framebuffer = gl.createFramebuffer();
		gl.bindFramebuffer(gl.FRAMEBUFFER, framebuffer);
		gl.framebufferTexture2D(
			gl.FRAMEBUFFER,
			gl.COLOR_ATTACHMENT0,
			gl.TEXTURE_2D,
			texture,
			0,
		);
		return { width, height, texture, framebuffer };
	}
}

/** A new texture, bound, smooth between its pixels and held at its edges. */
export function createTexture(
	gl: WebGL2RenderingContext,
	target: GLenum = gl.TEXTURE_2D,
): WebGLTexture {
	const texture = gl.createTexture();
	gl.activeTexture(gl.TEXTURE0);
	gl.bindTexture(target, texture);
	gl.texParameteri(target, gl.TEXTURE_MIN_FILTER, gl.LINEAR);
	gl.texParameteri(target, gl.TEXTURE_MAG_FILTER, gl.LINEAR);
	for (const side of [gl.TEXTURE_WRAP_S, gl.TEXTURE_WRAP_T, gl.TEXTURE_WRAP_R])
		gl.texParameteri(target, side, gl.CLAMP_TO_EDGE);
	return texture;
}
