// Writes the colour filters that the app ships: `node content/filters/makeFilters.mjs`.
// Each look is a function from one colour to another, stored as a table of its results.
// Tables of looks that are offered no more stay, for the films that have them.
import { mkdirSync, writeFileSync } from "node:fs";
import { grade } from "./grade.mjs";
import { filterSections } from "./looks.mjs";

const size = 17;
const folder = "content/shipped/packages/gui_editor/assets/filters";

mkdirSync(folder, { recursive: true });
const steps = Array.from({ length: size }, (_, i) => i / (size - 1));
for (const looks of Object.values(filterSections))
	for (const [id, { name, ...values }] of Object.entries(looks)) {
		const look = grade(values);
		const lines = [`TITLE "${name}"`, `LUT_3D_SIZE ${size}`];
		for (const b of steps)
			for (const g of steps)
				for (const r of steps)
					lines.push(
						look([r, g, b])
							.map((x) => +Math.min(1, Math.max(0, x)).toFixed(3))
							.join(" "),
					);
		writeFileSync(`${folder}/${id}.cube`, `${lines.join("\n")}\n`);
	}
