import { serveBuiltApp } from "./builtApp.mjs";
import {
	makePhoneFilm,
	pickFilm,
	reportAgainstElement,
	untilEditorPicture,
} from "./firstPicture.mjs";

// From the tap on a project to its first picture in the editor, at most twice as long as a
// plain video element takes for the same film.

export default async function ({ browser, folder, report }) {
	const film = makePhoneFilm(folder);
	if (!film) {
		console.log("open-project skipped (no ffmpeg)");
		return;
	}
	const app = await serveBuiltApp(folder);
	const { address } = app;
	try {
		await makeProject(browser, address, film);
		await reportAgainstElement("open-project", openNewest, {
			...{ browser, address, film, report },
		});
	} finally {
		await app.close();
	}
}

async function makeProject(browser, address, film) {
	const page = await browser.newPage();
	await page.goto(address);
	await pickFilm(page, film);
	await page.getByRole("region", { name: "Timeline" }).waitFor();
	// Until its history and its cover are stored.
	await page.waitForTimeout(3000);
	await page.close();
}

async function openNewest(page) {
	const shown = page.evaluate(untilEditorPicture, "click");
	await page
		.locator("section")
		.filter({ has: page.getByText("See all") })
		.locator("button")
		.filter({ hasNotText: "See all" })
		.first()
		.tap();
	return shown;
}
