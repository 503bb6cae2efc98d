import { projectTiles } from "../test/knownApp.mjs";
import { compareFirstPicture, untilEditorPicture } from "./firstPicture.mjs";
import { pickFilms } from "./useApp.mjs";

// From the tap on a project to its first picture in the editor, at most twice as long as a
// plain video element takes for the same film.

export default (run) =>
	compareFirstPicture("open-project", run, {
		prepare: makeProject,
		measure: openNewest,
	});

async function makeProject(page, film) {
	await pickFilms(page, film);
	await page.getByRole("region", { name: "Timeline" }).waitFor();
	// Until its history and its cover are stored.
	await page.waitForTimeout(3000);
}

async function openNewest(page) {
	const shown = page.evaluate(untilEditorPicture, "click");
	await projectTiles(page).first().tap();
	return shown;
}
