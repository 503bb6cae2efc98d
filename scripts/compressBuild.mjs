import { readdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { gzipSync } from "node:zlib";

/** Leaves a compressed copy beside each built file that becomes much smaller. */
export function compressBuild() {
	return {
		name: "compress-build",
		writeBundle({ dir }) {
			for (const name of readdirSync(dir, { recursive: true })) {
				if (!/\.(js|css|html|json|svg|ttf|wasm|webmanifest)$/.test(name))
					continue;
				const file = join(dir, name);
				const content = readFileSync(file);
				if (content.length > 1000)
					writeFileSync(`${file}.gz`, gzipSync(content));
			}
		},
	};
}
