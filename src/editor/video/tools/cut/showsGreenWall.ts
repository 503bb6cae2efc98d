import { readableCanvas } from "../../../../../engine/media/readableCanvas.ts";

const side = 64;
/** Walls that are made for this have little red and more blue than meadows, in any light. */
const leastOverRed = 0.5;
const leastOverBlue = 0.3;
const leastShare = 0.15;
/** Their light changes softly: in hedges and trees, places beside each other differ by more. */
const mostUneven = 0.05;

/** Whether a good part of the picture is a green wall. */
export function showsGreenWall(picture: ImageBitmap): boolean {
	const { share, uneven } = wallIn(picture);
	return share > leastShare && uneven < mostUneven;
}

/** How much of the picture is as green as a wall, and by how much its places mostly differ. */
export function wallIn(picture: ImageBitmap) {
	const { context } = readableCanvas({ width: side, height: side });
	context.imageSmoothingQuality = "high";
	context.drawImage(picture, 0, 0, side, side);
	const { data } = context.getImageData(0, 0, side, side);
	const light = new Float32Array(side ** 2);
	const differences: number[] = [];
	let seen = 0;
	for (let place = 0; place < light.length; place++) {
		const [red = 0, green = 0, blue = 0] = data.subarray(place * 4);
		const isWall =
			green - Math.max(red, blue) > 20 &&
			green - red > leastOverRed * green &&
			green - blue > leastOverBlue * green;
		if (!isWall) continue;
		seen++;
		light[place] = green;
		const before = place % side ? light[place - 1] : 0;
		for (const other of [before, light[place - side]])
			if (other) differences.push(Math.abs(green - other) / green);
	}
	differences.sort((a, b) => a - b);
	const uneven = differences[Math.floor(differences.length / 2)] ?? 0;
	return { share: seen / light.length, uneven };
}
