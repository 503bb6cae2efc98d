/*
 * Makes a first project in a browser tab and checks that the advice on keeping it appears on the
 * way home, and not again after a reload.
 */
import { expect, test } from "vitest";
import { address, editFilm, page, phone, tap } from "../../test/phone.ts";

test("an iPhone's user learns once, after the first project, how projects stay", async () => {
	// Init scripts run at each page load, so the second visit counts as a tab, too.
	await phone.addInitScript(() =>
		Object.defineProperty(navigator, "standalone", { value: false }),
	);
	const hint = page.getByText("Add to Home Screen");
	await editFilm();
	expect(await hint.count()).toBe(0);
	await tap("Back");
	await hint.waitFor();
	await tap("OK");
	await hint.waitFor({ state: "detached" });

	await page.goto(address);
	await page.getByRole("button", { name: /00:03/ }).first().tap();
	await page.getByRole("region", { name: "Timeline" }).waitFor();
	await tap("Back");
	await page.getByRole("button", { name: /^start editing/i }).waitFor();
	// Gives a wrongly repeated hint half a second to appear before it is counted.
	await page.waitForTimeout(500);
	expect(await hint.count()).toBe(0);
});
