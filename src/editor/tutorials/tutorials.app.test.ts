import { expect, test } from "vitest";
import { address, app, page, phone, pick, tap } from "../../../test/phone.ts";

const portrait = "engine/models/fixtures/astronaut.jpg";

const requestedFilms = () =>
	app.requests.flatMap((path) => /(\w+)\.mp4/.exec(path)?.slice(1) ?? []);

test("a tool's films come one by one when they are asked for, again where they have failed, and stay", async () => {
	await page.goto(address);
	await pick(/^edit photo/i, portrait);
	await tap("Edit");
	await page.waitForTimeout(600);
	await tap("Text Eraser");
	const help = page.getByRole("button", { name: "Tutorial" });
	await help.waitFor();
	app.requests.length = 0;

	await page.route("**/*.mp4*", (route) => route.abort());
	await help.tap();
	const sheet = page.getByRole("dialog", { name: "Text Eraser" });
	await sheet.getByText("Check your connection").waitFor();
	await page.unrouteAll();
	await sheet.getByRole("button", { name: "Try Again" }).tap();
	const time = () =>
		sheet
			.getByRole("button", { name: "Pause" })
			.locator("video")
			.first()
			.evaluate((film: HTMLVideoElement) => film.currentTime);
	await expect.poll(time).toBeGreaterThan(0.1);
	expect(requestedFilms()).toEqual(["inpaintOverlays"]);

	await sheet.getByRole("button", { name: "Next" }).tap();
	await page.getByRole("dialog", { name: "Cutout" }).waitFor();
	await expect
		.poll(requestedFilms)
		.toEqual(["inpaintOverlays", "backgroundErase"]);
	await page.keyboard.press("ArrowLeft");
	await expect.poll(time).toBeGreaterThan(0.1);
	await page.keyboard.press("Escape");
	await sheet.waitFor({ state: "detached" });

	await phone.setOffline(true);
	await help.tap();
	await expect.poll(time).toBeGreaterThan(0.1);
	expect(requestedFilms()).toHaveLength(2);
});
