/*
 * Hands the raw markup of every SVG in the icon folder to `addDrawings`.
 */
import { addDrawings } from "./drawings.ts";

addDrawings(
	import.meta.glob<string>("/content/icons/svg/*.svg", {
		eager: true,
		query: "?raw",
		import: "default",
	}),
);
