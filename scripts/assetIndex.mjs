import { readFileSync } from "node:fs";
import { join } from "node:path";
import { listShipped, shipped, versionOf } from "./shippedFiles.mjs";

/** Path → [size in bytes, version], of all that the app ships as content. */
function listAssets() {
	const assets = {};
	for (const path of listShipped()) {
		if (!/^(assets|packages)\//.test(path)) continue;
		const content = readFileSync(join(shipped, path));
		assets[path] = [content.length, versionOf(content)];
	}
	return JSON.stringify(assets);
}

/**
 * Serves and builds `asset-index.json`, the list of the content that the app
 * ships. Content is loaded when it is chosen: only this list is there from the
 * start.
 */
export function assetIndex() {
	return {
		name: "asset-index",
		configureServer(server) {
			server.middlewares.use("/asset-index.json", (_request, response) => {
				response.setHeader("content-type", "application/json");
				response.end(listAssets());
			});
		},
		generateBundle() {
			this.emitFile({
				type: "asset",
				fileName: "asset-index.json",
				source: listAssets(),
			});
		},
	};
}
