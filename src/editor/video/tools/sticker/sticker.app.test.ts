import { fileURLToPath } from "node:url";
import { expect, test } from "vitest";
import { address, page, tap } from "../../../../../test/phone.ts";

const film = fileURLToPath(
	new URL("../../fixtures/threeColours.mp4", import.meta.url),
);

test("a sticker is found by a word, laid over the film and replaced", async () => {
	await page.goto(address);
	const chooser = page.waitForEvent("filechooser");
	await tap(/start editing/i);
	await (await chooser).setFiles(film);
	// Home has buttons of the same names.
	await page.getByRole("region", { name: "Timeline" }).waitFor();
	/** The bar hears two quick taps as one: its buttons may change in between. */
	const tapInBar = async (name: string) => {
		await page.waitForTimeout(600);
		await tap(name);
	};
	const shown = () =>
		page
			.locator("[data-overlay]")
			.evaluateAll((all) => all.map((one) => one.getAttribute("aria-label")));
	await tapInBar("Text");
	await tapInBar("Stickers");
	await page.getByPlaceholder("Search stickers...").fill("kitty");
	await tap("Cat face");
	await tap("Apply");
	await expect.poll(shown).toEqual(["cat-face"]);

	await tapInBar("Replace");
	await page.getByRole("tab", { name: "Love", exact: true }).tap();
	await tap("Red heart");
	await tap("Apply");
	await expect.poll(shown).toEqual(["red-heart"]);
	await tapInBar("Undo");
	await expect.poll(shown).toEqual(["cat-face"]);
});
