import { chromium } from "playwright";
import { findChromium } from "../scripts/chromium.mjs";
import { serveBuiltApp } from "./builtApp.mjs";
import { countFrames, fingerOn, share } from "./frames.mjs";

/** How well the tour keeps up with a new user's finger on a cheap phone: at least 95 % of all frames come in time. */
export default async function ({ folder, report }) {
	const app = await serveBuiltApp(folder);
	// The one that all others share has been used before.
	const browser = await chromium.launch({ executablePath: findChromium() });
	try {
		const page = await browser.newPage({
			viewport: { width: 390, height: 844 },
			hasTouch: true,
		});
		await page.goto(app.address);
		const pages = page.locator("section:not([inert]) [class*=screen]");
		await pages.waitFor();
		await page.waitForTimeout(2000);
		const { slowDown, rub } = await fingerOn(page);
		await slowDown();
		const frames = await countFrames(page, async () => {
			for (const way of [-1, -1, 1, 1, -1, -1]) {
				// Half of the way there and back.
				await rub(195 - way * 140, 300, way * 280, 0.5);
				await page.waitForTimeout(700);
			}
		});
		await page.locator("section:not([inert])[aria-label='3 of 3']").waitFor();
		report("tour-frames", share(frames), "%");
	} finally {
		await browser.close();
		await app.close();
	}
}
