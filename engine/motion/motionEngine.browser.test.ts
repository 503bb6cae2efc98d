/*
 * Makes a film of a gradient with the engine and reads it back from its file. The photo gets
 * lighter to the right and the camera goes that way, so the middle of the film must get lighter
 * from sample to sample. Parts joined in the wrong order would break that.
 */
import { expect, test } from "vitest";
import { motionEngine } from "../../src/native/motionEngine.ts";
import {
	loadLocalFiles,
	openLocalFile,
} from "../../src/platform/files/localFiles.ts";
import { openMedia } from "../media/openMedia.ts";
import { depthsOf } from "./depths.ts";

test("a photo's film goes on evenly from its first picture to its last", async () => {
	await loadLocalFiles();
	const canvas = new OffscreenCanvas(640, 360);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const shades = context.createLinearGradient(0, 0, canvas.width, 0);
	shades.addColorStop(0.3, "black");
	shades.addColorStop(0.7, "white");
	context.fillStyle = shades;
	context.fillRect(0, 0, canvas.width, canvas.height);
	const photo = await motionEngine.calls.read(await canvas.convertToBlob());
	// Needs the photo's size, so it comes before the call that takes the photo over.
	const depths = depthsOf(photo);
	const path = "projects/motion/film.mp4";
	const told: number[] = [];
	const hear = (share: number) => void told.push(share);
	await motionEngine.calls.film(photo, depths, "left_to_right", path, hear);

	const film = await openMedia(await openLocalFile(path));
	expect(film.info.duration).toBeCloseTo(5, 1);
	expect(told.at(-1)).toBe(1);
	const pictures = film.pictures();
	const lightAt = async (timeSec: number) => {
		const picture = await pictures?.frameAt(timeSec);
		const image = picture?.image as CanvasImageSource;
		context.drawImage(image, 320, 180, 1, 1, 0, 0, 1, 1);
		picture?.close();
		return context.getImageData(0, 0, 1, 1).data[0] as number;
	};
	const lights: number[] = [];
	for (let sec = 0.01; sec < 5; sec += 0.5) lights.push(await lightAt(sec));
	pictures?.close();
	expect(lights).toEqual(lights.toSorted((a, b) => a - b));
	// The gradient rises by 255 over 0.4 of the width. Even the farthest things shift by 0.047 of
	// the width, which makes about 30 over the whole way.
	expect((lights.at(-1) ?? 0) - (lights[0] ?? 0)).toBeGreaterThan(20);
});
