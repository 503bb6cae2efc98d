// Makes the films of the first minute's tour: `node content/tour/makeTour.mjs [film …]`.
import { join } from "node:path";
import { makeFilms } from "../home/makeFilms.mjs";

await makeFilms({
	source: "/content/tour/films.ts",
	target: join(import.meta.dirname, "../shipped/assets/rfw"),
	wanted: process.argv.slice(2),
});
