/** How the first row and column of a TIFF lie on the upright picture, by its tag 274. */
const turns = [
	[1, 0, 0, 1],
	[-1, 0, 0, 1],
	[-1, 0, 0, -1],
	[1, 0, 0, -1],
	[0, 1, 1, 0],
	[0, 1, -1, 0],
	[0, -1, -1, 0],
	[0, -1, 1, 0],
] as const;

/** The first page of a TIFF, upright. Scanners and older cameras write them. */
export async function decodeTiff(file: Blob): Promise<OffscreenCanvas> {
	const { decode, decodeImage, toRGBA8 } = await import("utif2");
	const content = await file.arrayBuffer();
	const [page] = decode(content);
	if (!page) throw new Error("There is no picture in this TIFF file.");
	decodeImage(content, page);
	const { width, height, t274 } = page;
	const pixels = new ImageData(
		new Uint8ClampedArray(toRGBA8(page)),
		width,
		height,
	);
	const orientation = Number((t274 as number[] | undefined)?.[0] ?? 1);
	const [a, b, c, d] = turns[orientation - 1] ?? turns[0];
	const stored = new OffscreenCanvas(width, height);
	stored.getContext("2d")?.putImageData(pixels, 0, 0);
	if (orientation === 1) return stored;
	const canvas = a
		? new OffscreenCanvas(width, height)
		: new OffscreenCanvas(height, width);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.transform(a, b, c, d, 0, 0);
	context.translate(a + b < 0 ? -width : 0, c + d < 0 ? -height : 0);
	context.drawImage(stored, 0, 0);
	return canvas;
}
