import { linkSync } from "node:fs";
import { join } from "node:path";
import { countFrames, share, withFinger } from "./frames.mjs";
import { makeFilm, pickFilms } from "./useApp.mjs";

// How well the timeline keeps up with a finger on a cheap phone: of all frames while 50
// clips are scrolled and one is trimmed, at least 95 % come in time.

const clips = 50;

export default async function (run) {
	const { folder, report } = run;
	const files = makeVideos(folder);
	await withFinger(run, async (page, { slowDown, swipe, pinch }) => {
		await pickFilms(page, files);
		const timeline = page.getByRole("region", { name: "Timeline" });
		await timeline.waitFor({ timeout: 120_000 });
		// Thumbnails and the last copies are on their way for a moment.
		await page.waitForTimeout(8000);

		const { y, width } = await timeline.boundingBox();
		const middle = width / 2;
		const clipsY = y + 57;
		await slowDown();
		const scrolling = await countFrames(page, async () => {
			for (const way of [-1, -1, -1, 1, -1, -1])
				await swipe(middle - way * 140, clipsY, way * 280);
		});
		await slowDown();
		const zooming = await countFrames(page, async () => {
			for (const [from, to] of [
				[150, 40],
				[40, 150],
			])
				await pinch(middle, clipsY, from, to);
		});
		await page.touchscreen.tap(middle, clipsY);
		// What the tap opens is there before the finger comes back.
		await page.waitForTimeout(1500);
		const edge = page.getByRole("slider", { name: "End of the clip" });
		const { x: left, width: edgeWidth } = await edge.boundingBox();
		await slowDown();
		const dragging = await countFrames(page, async () => {
			// An edge is placed with more care than a timeline is thrown.
			await swipe(left + edgeWidth / 2, clipsY, -100, 150);
			await page.waitForTimeout(500);
			const { x } = await edge.boundingBox();
			await swipe(x + edgeWidth / 2, clipsY, 90, 150);
		});
		// The clip is still selected, so the finger moves it on the picture.
		const picture = await page.locator("[data-canvas]").boundingBox();
		await slowDown();
		const placing = await countFrames(page, async () => {
			for (const way of [-1, 1, -1, 1])
				await swipe(middle, picture.y + picture.height / 2, way * 120);
		});
		report("scroll-frames", share(scrolling), "%");
		report("zoom-frames", share(zooming), "%");
		report("trim-frames", share(dragging), "%");
		report("picture-frames", share(placing), "%");
		const all = scrolling.all + dragging.all;
		const late = scrolling.late + dragging.late;
		report("drag-frames", share({ all, late }), "%");
	});
}

function makeVideos(folder) {
	const first = makeFilm(folder, "clip-0.mp4", 3);
	const others = Array.from({ length: clips - 1 }, (_, at) =>
		join(folder, `clip-${at + 1}.mp4`),
	);
	for (const other of others) linkSync(first, other);
	return [first, ...others];
}
