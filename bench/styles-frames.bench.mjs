import { countFrames, share, withFinger } from "./frames.mjs";

// How well the page of styles, on which all that is seen moves, keeps up with a finger on a
// cheap phone: of all frames while it is scrolled up and down, at least 95 % come in time.

export default async function (run) {
	await withFinger(run, async (page, { slowDown, sweep }) => {
		const styles = page.locator("section", {
			has: page.getByRole("heading", { name: "Styles", exact: true }),
		});
		await styles.getByRole("button", { name: "See all" }).tap();
		await page.getByRole("button", { name: "Oil" }).last().waitFor();
		// The first films are on their way for a moment.
		await page.waitForTimeout(3000);
		await slowDown();
		const frames = await countFrames(page, async () => {
			for (const way of [-1, -1, 1, -1, 1, 1])
				await sweep(195, 420 - way * 200, way * 400);
		});
		run.report("styles-frames", share(frames), "%");
	});
}
