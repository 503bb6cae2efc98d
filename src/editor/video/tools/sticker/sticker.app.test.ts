import { expect, test } from "vitest";
import { editFilm, page, tap, tapInBar } from "../../../../../test/phone.ts";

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
});
