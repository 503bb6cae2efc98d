/*
 * Plays a short television film in the browser, once as it is and once after changePictures wrote
 * it anew, and counts pixels that stick out from both neighbouring lines. Few such teeth mean that
 * moving edges are even, while the share of bright pixels tells whether the moving bar kept its
 * width.
 */
import { expect, test } from "vitest";
import { startVersionMaker } from "../../../src/native/versionMaker.ts";
import {
	loadLocalFiles,
	openLocalFile,
	writeLocalFile,
} from "../../../src/platform/files/localFiles.ts";
import television from "../fixtures/television.mp4?url";
import { openMedia } from "../openMedia.ts";
import { pictureBitmap } from "../pictureBitmap.ts";

const [width, height] = [96, 64];

/** How many pixels differ from the lines above and below, in all of a film's pictures. */
async function teethOf(film: Blob) {
	const media = await openMedia(film);
	const pictures = media.pictures();
	let [teeth, bright] = [0, 0];
	for (let picture = 0; picture < 25; picture++) {
		const shown = await pictures?.frameAt(picture / 25);
		if (!shown) throw new Error("A picture is missing.");
		const canvas = new OffscreenCanvas(width, height);
		const context = canvas.getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		context.drawImage(pictureBitmap(shown), 0, 0);
		shown.close();
		const { data } = context.getImageData(0, 0, width, height);
		const at = (x: number, y: number) => data[4 * (y * width + x)] as number;
		for (let y = 1; y < height - 1; y++)
			for (let x = 0; x < width; x++) {
				const steps = [at(x, y) - at(x, y - 1), at(x, y) - at(x, y + 1)];
				// Both steps must point the same way: 200 between 100 and 120 gives 100 and 80, a
				// tooth. A slope of 100, 200, 300 gives 100 and -100, which counts as none.
				if (Math.min(...steps) > 60 || Math.max(...steps) < -60) teeth++;
				if (at(x, y) > 128) bright++;
			}
	}
	pictures?.close();
	media.close();
	// Bright pixels become a mean per line: 25 pictures, each with 62 lines, as the first and last
	// of the 64 have only one neighbour.
	return { teeth, bright: bright / 25 / 62 };
}

test("what moves in a film for television has even edges, also once it was changed", async () => {
	await loadLocalFiles();
	const film = await (await fetch(television)).blob();
	const paths = ["combs/film.mp4", "combs/changed.mp4"] as const;
	await writeLocalFile(paths[0], film);
	const maker = startVersionMaker({ change: async (picture) => picture });
	await maker.calls.changePictures(...paths, [0, 1], undefined, () => {});
	maker.end();
	for (const each of [film, await openLocalFile(paths[1])]) {
		const { teeth, bright } = await teethOf(each);
		expect(teeth).toBeLessThan(20);
		// The bar that moves is as wide as it was.
		expect(Math.abs(bright - 24)).toBeLessThan(3);
	}
});
