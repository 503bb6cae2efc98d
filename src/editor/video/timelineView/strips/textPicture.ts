interface TextPicture {
	image: ImageBitmap;
	/** On the page's pixels, with whole ones on the screen. */
	width: number;
	height: number;
}

const height = 16;
const mostPictures = 100;

const pictures = new Map<string, TextPicture>();

/**
 * Each text is written once. A font set on a canvas of the page makes the browser work
 * out the page's styles first, which costs more than all else that is painted there.
 */
export function textPicture(
	text: string,
	font: string,
	color: string,
): TextPicture {
	const key = `${text} ${font} ${color}`;
	const known = pictures.get(key);
	if (known) return known;
	const scale = devicePixelRatio;
	const canvas = new OffscreenCanvas(1, height * scale);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.font = font;
	canvas.width = Math.ceil(context.measureText(text).width * scale);
	context.scale(scale, scale);
	context.fillStyle = color;
	context.font = font;
	context.textBaseline = "top";
	// Else it would begin at the right edge where the page does.
	context.direction = "ltr";
	context.fillText(text, 0, 1);
	if (pictures.size >= mostPictures) pictures.clear();
	const width = canvas.width / scale;
	const picture = { image: canvas.transferToImageBitmap(), width, height };
	pictures.set(key, picture);
	return picture;
}
