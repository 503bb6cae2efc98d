import { readableCanvas } from "../../../../../engine/media/readableCanvas.ts";

const side = 64;
/** Walls that are made for this have little red and more blue than meadows, in any light. */
const leastOverRed = 0.5;
const leastOverBlue = 0.3;
const leastWallShare = 0.15;
/** Their light changes softly: in hedges and trees, places beside each other differ by more. */
const mostUneven = 0.05;

/** Whether a good part of the picture is a green wall. */
export function showsGreenWall(picture: ImageBitmap): boolean {
	const lights = greenLights(picture);
	return shareOf(lights) > leastWallShare && unevennessOf(lights) < mostUneven;
}

/** How much of the picture is as green as a wall, or see-through. */
export const wallIn = (picture: ImageBitmap): number =>
	shareOf(greenLights(picture));

/** How bright the picture is where it is as green as a wall; 0 elsewhere. */
function greenLights(picture: ImageBitmap): Uint8Array {
	const { context } = readableCanvas({ width: side, height: side });
	context.imageSmoothingQuality = "high";
	context.fillStyle = "#0f0";
	context.fillRect(0, 0, side, side);
	context.drawImage(picture, 0, 0, side, side);
	const { data } = context.getImageData(0, 0, side, side);
	return Uint8Array.from({ length: side ** 2 }, (_, place) => {
		const [red = 0, green = 0, blue = 0] = data.subarray(place * 4);
		const isWall =
			green - Math.max(red, blue) > 20 &&
			green - red > leastOverRed * green &&
			green - blue > leastOverBlue * green;
		return isWall ? green : 0;
	});
}

const shareOf = (lights: Uint8Array): number =>
	lights.filter(Boolean).length / lights.length;

/** By how much green places beside each other mostly differ. */
function unevennessOf(lights: Uint8Array): number {
	const differences: number[] = [];
	for (const [place, light] of lights.entries()) {
		if (!light) continue;
		const before = place % side ? lights[place - 1] : 0;
		for (const other of [before, lights[place - side]])
			if (other) differences.push(Math.abs(light - other) / light);
	}
	differences.sort((a, b) => a - b);
	return differences[Math.floor(differences.length / 2)] ?? 0;
}
