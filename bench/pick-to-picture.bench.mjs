import { serveBuiltApp } from "./builtApp.mjs";
import {
	makePhoneFilm,
	pickFilm,
	reportAgainstElement,
	untilEditorPicture,
} from "./firstPicture.mjs";

// From a picked film to its first picture in the editor, at most twice as long as a plain
// video element takes.

export default async function ({ browser, folder, report }) {
	const film = makePhoneFilm(folder);
	if (!film) {
		console.log("pick-to-picture skipped (no ffmpeg)");
		return;
	}
	const app = await serveBuiltApp(folder);
	const pick = (page) =>
		pickFilm(page, film, () => page.evaluate(untilEditorPicture, "change"));
	const { address } = app;
	try {
		await reportAgainstElement("pick-to-picture", pick, {
			...{ browser, address, film, report },
		});
	} finally {
		await app.close();
	}
}
