import { readFileSync, statSync } from "node:fs";
import { join } from "node:path";
import { listShipped, shipped, versionOf } from "./shippedFiles.mjs";
import { listStills } from "./stillPictures.mjs";

/** Versions by path, each with the time when its file was written: pages ask again and again. */
const known = new Map();

function knownVersionOf(path, { mtimeMs, size }) {
	const before = known.get(path);
	if (before?.mtimeMs === mtimeMs && before.size === size)
		return before.version;
	const version = versionOf(readFileSync(join(shipped, path)));
	known.set(path, { mtimeMs, size, version });
	return version;
}

/** Path → [size in bytes, version], of all that the app ships as content. */
function listAssets() {
	const assets = {};
	for (const path of listShipped()) {
		if (!/^(assets|packages)\//.test(path)) continue;
		const file = statSync(join(shipped, path));
		assets[path] = [file.size, knownVersionOf(path, file)];
	}
	for (const [path, still] of listStills())
		assets[path] = [still.length, versionOf(still)];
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
