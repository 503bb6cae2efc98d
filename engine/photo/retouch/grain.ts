import { Dice } from "../../fill/hole/dice.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";

/** Grain is measured in so many places of this size, each in smaller blocks. */
const placesAcross = 6;
const placeSide = 96;
const blockSide = 8;
/** Of all blocks, the calmest such share shows grain and nothing else. */
const calmestShare = 0.2;
const tileSide = 256;
/** From 0 to 255. */
const leastSeenLevels = 0.3;

type Picture = ImageBitmap | OffscreenCanvas;

/**
 * How much neighbouring pixels of a picture differ where nothing else goes on, from 0 to 255. A
 * mask tells which part of it counts.
 */
export function grainOf(picture: Picture, mask?: OffscreenCanvas): number {
	const { context } = readableCanvas({ width: placeSide, height: placeSide });
	const grains: number[] = [];
	for (let row = 0; row < placesAcross; row++)
		for (let column = 0; column < placesAcross; column++) {
			const left = placeOf(column, picture.width);
			const top = placeOf(row, picture.height);
			context.globalCompositeOperation = "copy";
			context.drawImage(picture, -left, -top);
			if (mask) {
				const { width, height } = picture;
				context.globalCompositeOperation = "destination-in";
				context.drawImage(mask, -left, -top, width, height);
			}
			const { data } = context.getImageData(0, 0, placeSide, placeSide);
			for (let y = 1; y + blockSide < placeSide; y += blockSide)
				for (let x = 1; x + blockSide < placeSide; x += blockSide) {
					const grain = grainAt(data, x, y);
					if (grain !== undefined) grains.push(grain);
				}
		}
	grains.sort((a, b) => a - b);
	return grains[Math.floor(grains.length * calmestShare)] ?? 0;
}

const placeOf = (step: number, length: number) =>
	Math.max(0, Math.round((step / (placesAcross - 1)) * (length - placeSide)));

/** Nothing where the picture is see-through, black or white: there is no grain to be seen. */
function grainAt(
	data: Uint8ClampedArray,
	left: number,
	top: number,
): number | undefined {
	const light = (x: number, y: number) => {
		const at = (y * placeSide + x) * 4;
		return (
			((data[at] as number) +
				2 * (data[at + 1] as number) +
				(data[at + 2] as number)) /
			4
		);
	};
	let sum = 0;
	for (let y = top; y < top + blockSide; y++)
		for (let x = left; x < left + blockSide; x++) {
			const own = light(x, y);
			if ((data[(y * placeSide + x) * 4 + 3] as number) < 255) return undefined;
			if (own < 25 || own > 230) return undefined;
			const around =
				light(x - 1, y) + light(x + 1, y) + light(x, y - 1) + light(x, y + 1);
			sum += (own - around / 4) ** 2;
		}
	return Math.sqrt(sum / blockSide ** 2);
}

/** Gives a picture the grain that it lacks. What is see-through stays so. */
export function addGrain(picture: OffscreenCanvas, wanted: number): void {
	const has = grainOf(picture);
	if (wanted - has < leastSeenLevels) return;
	const context = picture.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const tile = grainTile(Math.sqrt(wanted ** 2 - has ** 2));
	const pattern = context.createPattern(tile, "repeat");
	if (!pattern) return;
	context.save();
	context.resetTransform();
	context.globalCompositeOperation = "source-atop";
	context.fillStyle = pattern;
	context.fillRect(0, 0, picture.width, picture.height);
	context.restore();
}

/** Black and white dots that hardly cover what is beneath. */
function grainTile(strength: number): OffscreenCanvas {
	const { canvas, context } = readableCanvas({
		width: tileSide,
		height: tileSide,
	});
	const image = new ImageData(tileSide, tileSide);
	const dice = new Dice();
	// Evenly spread numbers differ from the mean of their neighbours by so much of their range.
	const range = strength / Math.sqrt(1.25 / 12);
	for (let at = 0; at < image.data.length; at += 4) {
		const change = (dice.throw(1001) / 1000 - 0.5) * range;
		// Grey is as far from black as from white.
		image.data.fill(change > 0 ? 255 : 0, at, at + 3);
		image.data[at + 3] = Math.abs(change) * 2;
	}
	context.putImageData(image, 0, 0);
	return canvas;
}
