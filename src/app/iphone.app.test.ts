/*
 * Plays an iPhone user in a browser tab, first with film editing available and then without it.
 * Both tests change the browser's globals by init scripts, which run before the app's own code at
 * each page load.
 */
import { fileURLToPath } from "node:url";
import { expect, test } from "vitest";
import { address, editFilm, page, phone, pick, tap } from "../../test/phone.ts";

const photo = fileURLToPath(
	new URL("../../engine/media/fixtures/turned.jpg", import.meta.url),
);

test("an iPhone's user learns once, after the first project, how projects stay", async () => {
	// Safari's navigator.standalone is false in a tab and true on the home screen, so the app sees
	// a plain tab here.
	await phone.addInitScript(() =>
		Object.defineProperty(navigator, "standalone", { value: false }),
	);
	const hint = page.getByText("Add to Home Screen");
	await editFilm();
	expect(await hint.count()).toBe(0);
	await tap("Back: Home");
	await hint.waitFor();
	await tap("OK");
	await hint.waitFor({ state: "detached" });

	await page.goto(address);
	await page.getByRole("button", { name: /00:03/ }).first().tap();
	await page.getByRole("region", { name: "Timeline" }).waitFor();
	await tap("Back: Home");
	await page.getByRole("button", { name: /^start editing/i }).waitFor();
	// An absence can't be waited for, so a late hint gets half a second to show up.
	await page.waitForTimeout(500);
	expect(await hint.count()).toBe(0);
});

test("an iPhone that can't edit films yet says what it takes, and edits photos", async () => {
	await phone.addInitScript(() => {
		Object.defineProperty(navigator, "standalone", { value: false });
		// With AudioDecoder gone the app must refuse films, yet still open a photo.
		Reflect.deleteProperty(window, "AudioDecoder");
	});
	await page.goto(address);
	await tap(/^start editing/i);
	await page.getByText("Videos need iOS 26").waitFor();
	await pick(/^edit photo/i, photo);
	await page.getByRole("button", { name: "Beauty" }).waitFor();
});
