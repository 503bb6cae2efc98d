import { expect, test } from "vitest";
import {
	address,
	backend,
	editFilm,
	page,
	tap,
	withBackend,
} from "../../../test/phone.ts";
import { usedForDays } from "../../../test/usedForDays.ts";

withBackend();

test("whoever has saved a film is asked at home, and the makers hear what is missing", async () => {
	await page.addInitScript("delete window.showSaveFilePicker");
	await page.goto(address);
	await usedForDays(page, { userPreferences_usagePhone: "none" });
	await editFilm();
	await tap("Export");
	await page.getByText("320 × 180").waitFor();
	await tap("Export");
	await page.getByRole("heading", { name: "Your video is ready" }).waitFor();
	const download = page.waitForEvent("download");
	await tap("Save");
	await download;
	await page.getByText("Saving to your downloads").waitFor();
	const question = page.getByRole("dialog", { name: /rate your Klipora/ });
	await page.goBack();
	await page.getByRole("region", { name: "Timeline" }).waitFor();
	expect(await question.count()).toBe(0);
	await page.goBack();
	await question.getByRole("button", { name: "2 of 5" }).tap();
	await page.getByRole("heading", { name: "What's missing?" }).waitFor();
	await page.getByPlaceholder("Your message").fill("More fonts");
	await tap("Send");
	await page.getByText("Feedback received!").waitFor();
	const reports = await backend.database
		.selectFrom("reports")
		.select("message")
		.execute();
	expect(reports).toEqual([{ message: "★★☆☆☆\nMore fonts" }]);
});
