type Context = OffscreenCanvasRenderingContext2D;

/** What is softened needs no more detail than this many pixels of softness. */
const enoughBlur = 6;

const sheets = { sharp: newSheet(), soft: newSheet() };

function newSheet(): Context {
	return new OffscreenCanvas(1, 1).getContext("2d") as Context;
}

/**
 * Draws something as soft as light or a shadow. All of it is softened at once and on a
 * small sheet, which takes a small part of the time that softening each letter would.
 */
export function soften(
	context: Context,
	{ blur, color }: { blur: number; color: string },
	draw: (context: Context) => void,
): void {
	const { canvas } = context;
	const place = context.getTransform();
	const pixels = blur * Math.hypot(place.a, place.b);
	const scale = Math.min(1, enoughBlur / Math.max(pixels, 1e-6));
	const width = Math.ceil(canvas.width * scale);
	const height = Math.ceil(canvas.height * scale);
	const { sharp, soft } = sheets;
	for (const sheet of [sharp, soft]) {
		if (sheet.canvas.width < width) sheet.canvas.width = width;
		if (sheet.canvas.height < height) sheet.canvas.height = height;
		sheet.clearRect(0, 0, width, height);
	}

	sharp.save();
	sharp.scale(scale, scale);
	sharp.transform(place.a, place.b, place.c, place.d, place.e, place.f);
	sharp.textAlign = context.textAlign;
	sharp.lineJoin = context.lineJoin;
	sharp.lineCap = context.lineCap;
	draw(sharp);
	sharp.restore();

	// What is drawn lies beside the sheet and only its shadow falls on it.
	const beside = 2 * width;
	const part = [0, 0, width, height] as const;
	soft.save();
	soft.shadowColor = color;
	soft.shadowBlur = pixels * scale;
	soft.shadowOffsetX = beside;
	soft.drawImage(sharp.canvas, ...part, -beside, 0, width, height);
	soft.restore();

	context.save();
	context.resetTransform();
	context.imageSmoothingQuality = "high";
	const whole = [0, 0, width / scale, height / scale] as const;
	context.drawImage(soft.canvas, ...part, ...whole);
	context.restore();
}
