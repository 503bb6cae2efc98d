import { readableCanvas } from "../../media/readableCanvas.ts";

/** All browsers of iPhones are Safari, whatever they are called. */
const isSafari = /AppleWebKit(?!.*Chrom)/.test(navigator.userAgent);

/** Gives the bound texture a picture, whose colours are multiplied by its opacity. */
export function fillTexture(
	gl: WebGL2RenderingContext,
	picture: Exclude<TexImageSource, ImageData>,
): void {
	gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
	gl.texImage2D(
		gl.TEXTURE_2D,
		0,
		gl.RGBA,
		gl.RGBA,
		gl.UNSIGNED_BYTE,
		isSafari && picture instanceof ImageBitmap ? canvasOf(picture) : picture,
	);
	gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, false);
}

/** Of copied pictures Safari multiplies the colours twice, and of drawn ones not at all. */
function canvasOf(picture: ImageBitmap): OffscreenCanvas {
	const { canvas, context } = readableCanvas(picture);
	context.drawImage(picture, 0, 0);
	return canvas;
}
