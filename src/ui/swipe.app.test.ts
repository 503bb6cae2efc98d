import { chromium } from "playwright";
import { expect, test } from "vitest";
import { findChromium } from "../../scripts/chromium.mjs";
import { knowTour } from "../../test/knownApp.mjs";
import { address } from "../../test/phone.ts";
import { Fingers } from "../../test/touch.ts";

test("a finger that moves a row of pictures to its start, and on, doesn't leave the app", async () => {
	// As on phones; browsers without windows have no such gesture.
	const browser = await chromium.launch({
		executablePath: findChromium(),
		args: ["--overscroll-history-navigation=1"],
	});
	const phone = await browser.newContext({
		viewport: { width: 390, height: 844 },
		hasTouch: true,
		isMobile: true,
		serviceWorkers: "block",
	});
	try {
		await knowTour(phone);
		const page = await phone.newPage();
		await page.goto("about:blank");
		await page.goto(address);
		const row = page
			.getByRole("region", { name: "Templates" })
			.locator("a, button")
			.nth(1);
		await row.scrollIntoViewIfNeeded();
		const { y, height } = (await row.boundingBox()) as {
			y: number;
			height: number;
		};
		const cdp = await phone.newCDPSession(page);
		const fingers = new Fingers((method, touches) => cdp.send(method, touches));
		const middle = y + height / 2;
		await fingers.drag([
			[30, middle],
			[380, middle],
		]);
		// So long the browser takes to go back.
		await page.waitForTimeout(1000);
		expect(page.url()).toBe(address);
	} finally {
		await browser.close();
	}
});
