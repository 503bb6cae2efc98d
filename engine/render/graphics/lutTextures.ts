import { createTexture } from "./target.ts";

const mostTextures = 16;

/** Colour tables on the graphics side, each sent once while it stays in use. */
export class LutTextures {
	/** By the numbers they were made from, the one used last at the end. */
	private readonly textures = new Map<ArrayLike<number>, WebGLTexture>();

	constructor(private readonly gl: WebGL2RenderingContext) {}

	/** `data`: 3 × size³ numbers from 0 to 1, red changing fastest. */
	textureOf(data: ArrayLike<number>, size: number): WebGLTexture {
		const texture = this.textures.get(data) ?? this.create(data, size);
		this.textures.delete(data);
		this.textures.set(data, texture);
		const [oldest] = this.textures;
		if (oldest && this.textures.size > mostTextures) {
			this.gl.deleteTexture(oldest[1]);
			this.textures.delete(oldest[0]);
		}
		return texture;
	}

	clear(): void {
		for (const texture of this.textures.values())
			this.gl.deleteTexture(texture);
		this.textures.clear();
	}

	private create(data: ArrayLike<number>, size: number): WebGLTexture {
		const { gl } = this;
		const texture = createTexture(gl, gl.TEXTURE_3D);
		const pixels = new Uint8Array(size ** 3 * 4);
		for (let i = 0; i < size ** 3; i++) {
			for (let channel = 0; channel < 3; channel++)
				pixels[i * 4 + channel] = Math.round(
					(data[i * 3 + channel] as number) * 255,
				);
			pixels[i * 4 + 3] = 255;
		}
		gl.texImage3D(
			gl.TEXTURE_3D,
			0,
			gl.RGBA8,
			size,
			size,
			size,
			0,
			gl.RGBA,
			gl.UNSIGNED_BYTE,
			pixels,
		);
		return texture;
	}
}
