import { globSync, mkdirSync, renameSync } from "node:fs";
import { basename, join } from "node:path";

/** Puts source maps where the server finds them and hands them to nobody: no folder with a dot is served. */
export function hideMaps() {
	return {
		name: "hide-maps",
		writeBundle({ dir }) {
			const folder = join(dir, ".maps");
			mkdirSync(folder, { recursive: true });
			for (const file of globSync(join(dir, "built/*.map")))
				renameSync(file, join(folder, basename(file)));
		},
	};
}
