import { serveBuiltApp } from "./builtApp.mjs";
import {
	countFrames,
	emptyPageShare,
	fingerOn,
	share,
	slowdown,
} from "./frames.mjs";

// How well the page of styles, on which all that is seen moves, keeps up with a finger on a
// cheap phone: of all frames while it is scrolled up and down, at least 95 % come in time.

export default async function ({ browser, folder, report }) {
	report("frames-of-empty-page", await emptyPageShare(browser), "%");
	const app = await serveBuiltApp(folder);
	const page = await browser.newPage();
	try {
		await page.goto(app.address);
		const styles = page.locator("section", {
			has: page.getByRole("heading", { name: "Styles", exact: true }),
		});
		await styles.getByRole("button", { name: "See all" }).tap();
		await page.getByRole("button", { name: "Oil" }).last().waitFor();
		// The first films are on their way for a moment.
		await page.waitForTimeout(3000);
		const { finger, sweep } = await fingerOn(page);
		await finger.send("Emulation.setCPUThrottlingRate", { rate: slowdown });
		const frames = await countFrames(page, async () => {
			for (const way of [-1, -1, 1, -1, 1, 1])
				await sweep(195, 420 - way * 200, way * 400);
		});
		report("styles-frames", share(frames), "%");
	} finally {
		await page.close();
		await app.close();
	}
}
