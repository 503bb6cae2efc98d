import { expect, test } from "vitest";
import { serveAi } from "../../../../../test/aiServer.ts";
import { spokenFilm } from "../../../../../test/film.ts";
import { editFilm, page, tap, tapInBar } from "../../../../../test/phone.ts";

serveAi();

test("what is said stands under the film, though the app was closed meanwhile, and is corrected", async () => {
	await editFilm(spokenFilm());
	await tapInBar("Text");
	await tapInBar("Captions");
	await tap("Marker");
	await page.getByRole("tab", { name: "Handwritten" }).tap();
	await tap("Caveat");
	const isOrdered = page.waitForRequest(/job_create/);
	await tap("Apply");
	await isOrdered;
	// They come once the film is open again.
	const clip = page.getByRole("button", { name: /, 00:03$/ });
	await page.route(/[?&]sign=/, async (route) => {
		if (route.request().method() === "GET") await clip.waitFor();
		await route.fallback();
	});
	await page.reload();

	await page.getByRole("button", { name: /^Captions, / }).waitFor();
	await page.getByRole("progressbar").waitFor({ state: "detached" });
	// The film shows them: nothing has to tell of that.
	expect(await page.getByText("Your request is done!").count()).toBe(0);
	// They are stored with it.
	await page.reload();
	const correct = async () => {
		await page.getByRole("button", { name: /^Captions, / }).tap();
		await page.locator("[data-item][data-selected]").waitFor();
		await tapInBar("Edit");
	};
	await correct();
	const lines = page.locator("li textarea");
	const words = () =>
		lines.evaluateAll((fields) =>
			fields.map((field) => (field as HTMLTextAreaElement).value),
		);
	await expect.poll(words).toEqual(["Well, this is a well-known"]);
	await lines.first().fill("Well, this is a nice place");
	await lines.first().press("Home");
	for (let letter = 0; letter < "Well,".length; letter++)
		await lines.first().press("ArrowRight");
	// As keyboards of phones do: no key is heard of.
	await page.keyboard.insertText("\n");
	await expect.poll(words).toEqual(["Well,", "this is a nice place"]);
	await tap("Apply");
	const undo = page.getByRole("button", { name: "Undo" });
	await undo.tap();
	// They stay chosen.
	await tapInBar("Edit");
	await expect.poll(words).toEqual(["Well, this is a well-known"]);
	await page.getByRole("tab", { name: "Handwritten" }).tap();
	await page.getByRole("button", { name: "Caveat", pressed: true }).waitFor();
	await tap("Cancel");
	await undo.tap();
	await expect.poll(() => undo.isEnabled()).toBe(false);
});
