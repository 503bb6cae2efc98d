/*
 * Sends short films through the version maker with a change that gives back the same picture, so
 * that a difference in colour can only come from the way through the maker. Each test writes its
 * film to local files, changes a range of it, then opens the result and compares single colours
 * read by `colourAt`.
 */
import { expect, test } from "vitest";
import type { Media } from "../../../../../engine/media/media.ts";
import { openMedia } from "../../../../../engine/media/openMedia.ts";
import { pictureBitmap } from "../../../../../engine/media/pictureBitmap.ts";
import film from "../../../../../test/threeColours.mp4?url";
import { startVersionMaker } from "../../../../native/versionMaker.ts";
import {
	loadLocalFiles,
	openLocalFile,
	writeLocalFile,
} from "../../../../platform/files/localFiles.ts";
import brightFilm from "../../fixtures/brightPaper.mp4?url";
import oddFilm from "../../fixtures/oddPixels.mp4?url";
import wideFilm from "../../fixtures/wideGreen.mp4?url";

/** The colour in the middle of a picture. */
async function colourAt(media: Media, timeSec: number): Promise<number[]> {
	const pictures = media.pictures();
	const picture = await pictures?.frameAt(timeSec);
	const context = new OffscreenCanvas(1, 1).getContext(
		"2d",
	) as OffscreenCanvasRenderingContext2D;
	if (!picture) throw new Error("The film has no picture.");
	const bitmap = pictureBitmap(picture);
	// The whole picture is scaled into one pixel, so that four numbers, red, green, blue and
	// alpha, stand for it.
	context.drawImage(bitmap, 0, 0, 1, 1);
	bitmap.close();
	picture.close();
	pictures?.close();
	return [...context.getImageData(0, 0, 1, 1).data];
}

test.each([
	["a film", film],
	["a film with the colours of new screens", wideFilm],
])(
	"pictures of %s that were changed have the colours of those around them",
	async (_, film) => {
		await loadLocalFiles();
		// The fixed pair lets the paths be spread as the first two arguments, from and to.
		const paths = ["colours/film.mp4", "colours/changed.mp4"] as const;
		await writeLocalFile(paths[0], await (await fetch(film)).blob());
		const maker = startVersionMaker({ change: async (picture) => picture });
		// Half of each colour's second.
		await maker.calls.changePictures(...paths, [0.5, 1.5], undefined, () => {});
		maker.end();
		const before = await openMedia(await openLocalFile(paths[0]));
		const after = await openMedia(await openLocalFile(paths[1]));
		// 0.7 and 1.2 lie in the changed range; 0.2, 1.7 and 2.5 lie outside it and must match as
		// well.
		for (const timeSec of [0.2, 0.7, 1.2, 1.7, 2.5]) {
			const colours = await colourAt(before, timeSec);
			const changed = await colourAt(after, timeSec);
			// Each channel may be off by less than 5 of 255, which leaves room for encoding again.
			for (const [i, value] of colours.entries())
				expect(Math.abs(value - (changed[i] as number))).toBeLessThan(5);
		}
	},
);

test("a film that is shown 65 pixels wide can be changed, too", async () => {
	await loadLocalFiles();
	const paths = ["odd/film.mp4", "odd/changed.mp4"] as const;
	await writeLocalFile(paths[0], await (await fetch(oddFilm)).blob());
	const maker = startVersionMaker({ change: async (picture) => picture });
	await maker.calls.changePictures(...paths, [0, 1], undefined, () => {});
	maker.end();
	const after = await openMedia(await openLocalFile(paths[1]));
	const [red = 0, green = 0] = await colourAt(after, 0.1);
	// Clear red is expected here: grey or a wrongly read picture would bring the two channels
	// close together.
	expect(red - green).toBeGreaterThan(200);
});

test("paper in an HDR film is white, also beside pictures that were changed", async () => {
	await loadLocalFiles();
	const paths = ["bright/film.mp4", "bright/changed.mp4"] as const;
	await writeLocalFile(paths[0], await (await fetch(brightFilm)).blob());
	const maker = startVersionMaker({ change: async (picture) => picture });
	await maker.calls.changePictures(...paths, [0.5, 1], undefined, () => {});
	maker.end();
	const before = await openMedia(await openLocalFile(paths[0]));
	const after = await openMedia(await openLocalFile(paths[1]));
	// The original, then the new film before the changed range and inside it.
	const seen = [
		await colourAt(before, 0.2),
		await colourAt(after, 0.2),
		await colourAt(after, 0.7),
	];
	for (const [red = 0, green = 0, blue = 0] of seen)
		expect(Math.min(red, green, blue)).toBeGreaterThan(230);
});
