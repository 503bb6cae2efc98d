import { readdirSync } from "node:fs";
import { join, relative, sep } from "node:path";
import { root } from "./install.mjs";

const shipped = join(root, "content", "shipped");

function listAssets() {
	return readdirSync(shipped, { recursive: true, withFileTypes: true })
		.filter((entry) => entry.isFile())
		.map((entry) => relative(shipped, join(entry.parentPath, entry.name)))
		.map((path) => path.split(sep).join("/"))
		.filter((path) => /^(assets|packages)\//.test(path))
		.sort();
}

/** Serves and builds `asset-index.json`, the list of all files that the app ships. */
export function assetIndex() {
	return {
		name: "asset-index",
		configureServer(server) {
			server.middlewares.use("/asset-index.json", (_request, response) => {
				response.setHeader("content-type", "application/json");
				response.end(JSON.stringify(listAssets()));
			});
		},
		generateBundle() {
			this.emitFile({
				type: "asset",
				fileName: "asset-index.json",
				source: JSON.stringify(listAssets()),
			});
		},
	};
}
