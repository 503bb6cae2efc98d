import { readdirSync } from "node:fs";
import { expect, test } from "vitest";
import { filmOf, tutorials } from "./tutorials.ts";

test("each tutorial has its film, and each film is a tutorial's", () => {
	const folder = "packages/gui_editor/assets/tutorials/videos";
	const films = readdirSync(`content/shipped/${folder}`);
	expect(films.map((name) => `${folder}/${name}`).sort()).toEqual(
		tutorials.map(filmOf).sort(),
	);
});
