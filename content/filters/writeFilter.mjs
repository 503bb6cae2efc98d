import { writeFileSync } from "node:fs";
import { grade } from "./grade.mjs";

const size = 17;
const steps = Array.from({ length: size }, (_, i) => i / (size - 1));

/** Stores a look as a table of what it makes of colours. */
export function writeFilter(path, { name, ...values }) {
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
	writeFileSync(path, `${lines.join("\n")}\n`);
}
