/**
 * Room for a photo at its full size, in the computer's own memory: a failure of the graphics
 * side can't wipe it, and it is written into a file from there.
 */
export function paperOf(
	width: number,
	height: number,
	colorSpace: PredefinedColorSpace = "srgb",
) {
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d", {
		willReadFrequently: true,
		colorSpace,
	});
	if (!context) throw new Error(`There is no room for ${width} × ${height}.`);
	return context;
}

/** Canvases draw late, and hold on to whole photos until somebody looks. */
export function drawNow(paper: OffscreenCanvasRenderingContext2D): void {
	paper.getImageData(0, 0, 1, 1);
}

/** What was drawn there. The room is given back at once, not when somebody tidies up. */
export function pictureOn(
	paper: OffscreenCanvasRenderingContext2D,
): ImageBitmap {
	drawNow(paper);
	const { canvas } = paper;
	const picture = canvas.transferToImageBitmap();
	canvas.width = canvas.height = 1;
	return picture;
}
