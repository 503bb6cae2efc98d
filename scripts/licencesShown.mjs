import { readFileSync } from "node:fs";
import { join } from "node:path";
import { shipped } from "./shippedFiles.mjs";

/** Fails the build where the app holds somebody's work whose licence the settings don't show. */
export function licencesShown() {
	return {
		name: "licences-shown",
		apply: "build",
		generateBundle(_options, bundle) {
			const text = readFileSync(join(shipped, "licences.txt"), "utf8");
			const used = Object.values(bundle)
				.flatMap(({ moduleIds = [] }) => moduleIds)
				.flatMap(
					(id) =>
						/.*\/node_modules\/((?:@[^/]+\/)?[^/]+)\//.exec(id)?.[1] ?? [],
				);
			const missing = [...new Set(used)].filter(
				(name) => !text.includes(`\n${name} `),
			);
			if (missing.length)
				this.error(
					`licences.txt lacks ${missing.join(", ")}: run "node content/licences.mjs"`,
				);
		},
	};
}
