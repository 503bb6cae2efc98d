import { join } from "node:path";
import { build } from "vite";
import { root } from "../scripts/install.mjs";

/**
 * What a file of ours exports, built as people get it. The runner reads all else through objects
 * that stand for imports, where loops over pixels take half as long again.
 */
export async function builtModule(path) {
	const [{ output }] = await build({
		configFile: false,
		logLevel: "error",
		build: {
			target: "es2023",
			write: false,
			lib: { entry: join(root, path), formats: ["es"] },
		},
	});
	const code = Buffer.from(output[0].code).toString("base64");
	return import(`data:text/javascript;base64,${code}`);
}
