import { expect, test } from "vitest";
import { editFilm, page, tap, tapInBar } from "../../../../../test/phone.ts";
import { fingersOn, type Point } from "../../../../../test/touch.ts";

test("a sticker is found by a word, laid over the film and replaced", async () => {
	await editFilm();
	const shown = () =>
		page
			.locator("[data-overlay]")
			.evaluateAll((all) => all.map((one) => one.getAttribute("aria-label")));
	await tapInBar("Text");
	await tapInBar("Stickers");
	await page.getByPlaceholder("Search stickers...").fill("kitty");
	await tap("Cat face");
	await tap("Apply");
	await expect.poll(shown).toEqual(["Cat face"]);

	await tapInBar("Replace");
	await page.getByRole("tab", { name: "Love", exact: true }).tap();
	await tap("Red heart");
	await tap("Apply");
	await expect.poll(shown).toEqual(["Red heart"]);
	await tapInBar("Undo");
	await expect.poll(shown).toEqual(["Cat face"]);

	// Another one begins beside it.
	await tapInBar("Back");
	await tapInBar("Stickers");
	await page.getByRole("tab", { name: "Love", exact: true }).tap();
	await tap("Red heart");
	await tap("Apply");
	await expect.poll(shown).toEqual(["Cat face", "Red heart"]);
	await page.getByRole("button", { name: /^Cat face, / }).tap();
	const places = () =>
		page.locator("[data-overlay]").evaluateAll((all) =>
			all.map((one) => {
				const { x, y, width, height } = one.getBoundingClientRect();
				return [Math.round(x + width / 2), Math.round(y + height / 2)];
			}),
		);
	const [cat, heart] = (await places()) as unknown as [Point, Point];
	expect(heart[0] - cat[0]).toBeGreaterThan(50);
	const fingers = await fingersOn(page);
	await fingers.drag([cat, heart]);
	await expect.poll(places).toEqual([heart, heart]);
	// What is selected follows the finger also where another one covers it.
	const aside = [heart[0] - 60, heart[1] + 30] as const;
	await fingers.drag([heart, aside]);
	await expect.poll(places).toEqual([aside, heart]);
});
