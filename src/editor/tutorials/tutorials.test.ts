import { readdirSync } from "node:fs";
import { expect, test } from "vitest";
import { filmOf, filmTutorials, photoTutorials } from "./tutorials.ts";

test("each tutorial has its film, and each film is a tutorial's", () => {
	const folders = ["gui_editor", "gui_editor_video"].map(
		(editor) => `packages/${editor}/assets/tutorials/videos`,
	);
	const films = folders.flatMap((folder) =>
		readdirSync(`content/shipped/${folder}`).map((name) => `${folder}/${name}`),
	);
	expect(films.sort()).toEqual(
		[...photoTutorials, ...filmTutorials].map(filmOf).sort(),
	);
});
