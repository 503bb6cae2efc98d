import { readableCanvas } from "../../media/readableCanvas.ts";
import { keepToOwnGround } from "../ground/ownGround.ts";
import { fillHole } from "../hole/fillHole.ts";

/**
 * Makes up what no picture of a scene shows where it is needed, from the ground beside it. Gives
 * only what was made up.
 */
export function completeScene(
	scene: OffscreenCanvas,
	needed: Uint8Array,
): OffscreenCanvas {
	const { width, height } = scene;
	const context = scene.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const pixels = context.getImageData(0, 0, width, height);
	const hole = Uint8Array.from(needed, (is, at) =>
		pixels.data[at * 4 + 3] === 255 ? 0 : is ? 1 : 2,
	);
	const made = readableCanvas(scene);
	if (!hole.includes(1)) return made.canvas;
	keepToOwnGround(pixels, hole);
	fillHole(pixels, hole);
	const rest = new ImageData(width, height);
	for (const [at, is] of hole.entries()) {
		if (is !== 1) continue;
		pixels.data[at * 4 + 3] = 255;
		rest.data.set(pixels.data.subarray(at * 4, at * 4 + 4), at * 4);
	}
	context.putImageData(pixels, 0, 0);
	made.context.putImageData(rest, 0, 0);
	return made.canvas;
}
