import { compareFirstPicture, untilEditorPicture } from "./firstPicture.mjs";
import { pickFilms } from "./useApp.mjs";

// From a picked film to its first picture in the editor, at most twice as long as a plain
// video element takes.

export default (run) =>
	compareFirstPicture("pick-to-picture", run, {
		measure: (page, film) =>
			pickFilms(page, film, () => page.evaluate(untilEditorPicture, "change")),
	});
