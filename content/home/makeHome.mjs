// Makes the films of the home screen: `node content/home/makeHome.mjs [film …]`.
import { join } from "node:path";
import { makeFilms } from "./makeFilms.mjs";

await makeFilms({
	source: "/content/home/films.ts",
	target: join(import.meta.dirname, "../shipped/assets/home"),
	wanted: process.argv.slice(2),
});
