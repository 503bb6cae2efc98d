/*
 * Converts blank pictures of several shapes and checks both the size that is reported and the size
 * of the picture that the stored file really opens with.
 */
import { expect, test } from "vitest";
import { openMedia } from "../media/openMedia.ts";
import { FilmPhotos } from "./filmPhotos.ts";

// The page counts as 1080 × 2700 at once, which gives the scale 0.828; the panorama is bound by
// its long side, 8192 / 15000.
test.each([
	["a photo", [4000, 3000], [1633, 1225]],
	["a screenshot", [1000, 2000], [1000, 2000]],
	["a whole page", [1080, 6000], [894, 4969]],
	["a long panorama", [15000, 1000], [8192, 546]],
] as const)(
	"%s keeps what a film can show of it",
	async (_, [width, height], stored) => {
		const canvas = new OffscreenCanvas(width, height);
		canvas.getContext("2d")?.fillRect(0, 0, 9, 9);
		const picture = await canvas.convertToBlob();
		const { png, size } = await new FilmPhotos().convert(picture);
		expect([size.width, size.height]).toEqual(stored);
		const media = await openMedia(png);
		const shown = await media.pictures()?.frameAt(0);
		if (!shown) throw new Error("There is no picture.");
		const image = shown.image as ImageBitmap;
		expect([image.width, image.height]).toEqual(stored);
		shown.close();
	},
);
