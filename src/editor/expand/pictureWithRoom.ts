import type { AreaAround } from "./beyondSides.ts";
import { drawFile } from "./drawFile.ts";

/** What is painted fades in over so much of the photo's own edge, by the shorter side of both. */
const seam = 0.015;

/**
 * A picture within a larger area, to be sent to a model that paints what lies beyond its sides.
 * Only the model sees what is there until then: the picture's edge, drawn out. It is used up.
 */
export async function pictureWithRoom(
	picture: ImageBitmap,
	{ left, top, width, height }: AreaAround,
): Promise<Record<"image" | "mask", File>> {
	const larger = {
		width: Math.round(picture.width * width),
		height: Math.round(picture.height * height),
	};
	const x = Math.round(-left * picture.width);
	const y = Math.round(-top * picture.height);
	const [right, bottom] = [x + picture.width, y + picture.height];
	const image = await drawFile("image.jpeg", larger, (context) => {
		const { canvas } = context;
		const drawOut = (
			from: [x: number, y: number, width: number, height: number],
			to: [x: number, y: number, width: number, height: number],
		) => context.drawImage(canvas, ...from, ...to);
		context.fillStyle = "#fff";
		context.fillRect(x, y, picture.width, picture.height);
		context.drawImage(picture, x, y);
		drawOut([x, y, 1, picture.height], [0, y, x, picture.height]);
		drawOut(
			[right - 1, y, 1, picture.height],
			[right, y, larger.width - right, picture.height],
		);
		drawOut([0, y, larger.width, 1], [0, 0, larger.width, y]);
		drawOut(
			[0, bottom - 1, larger.width, 1],
			[0, bottom, larger.width, larger.height - bottom],
		);
	});
	const rim = Math.ceil(seam * Math.min(larger.width, larger.height));
	const mask = await drawFile("mask.png", larger, (context) => {
		context.fillRect(0, 0, larger.width, larger.height);
		// A side that doesn't go on stays as it is.
		const [fromX, fromY] = [x && x + rim, y && y + rim];
		const toX = right < larger.width ? right - rim : right;
		const toY = bottom < larger.height ? bottom - rim : bottom;
		context.clearRect(fromX, fromY, toX - fromX, toY - fromY);
	});
	picture.close();
	return { image, mask };
}
