type Context = OffscreenCanvasRenderingContext2D;

let sheet: Context | undefined;

/**
 * Draws something as soft as light or a shadow. All of it is softened at once, which
 * takes a tenth of the time that softening each letter would.
 */
export function soften(
	context: Context,
	{ blur, color }: { blur: number; color: string },
	draw: (context: Context) => void,
): void {
	const { width, height } = context.canvas;
	sheet ??= new OffscreenCanvas(1, 1).getContext("2d") ?? undefined;
	if (!sheet) return;
	if (sheet.canvas.width < width) sheet.canvas.width = width;
	if (sheet.canvas.height < height) sheet.canvas.height = height;
	const place = context.getTransform();
	sheet.save();
	sheet.clearRect(0, 0, width, height);
	sheet.setTransform(place);
	sheet.textAlign = context.textAlign;
	sheet.lineJoin = context.lineJoin;
	draw(sheet);
	sheet.restore();
	context.save();
	context.resetTransform();
	// What is drawn lies beside the canvas and only its shadow falls on it.
	const beside = 2 * width;
	context.shadowColor = color;
	context.shadowBlur = blur * Math.hypot(place.a, place.b);
	context.shadowOffsetX = beside;
	context.drawImage(
		sheet.canvas,
		...([0, 0, width, height, -beside, 0, width, height] as const),
	);
	context.restore();
}
