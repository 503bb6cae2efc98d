import { listShipped } from "./shippedFiles.mjs";

function listAssets() {
	return listShipped().filter((path) => /^(assets|packages)\//.test(path));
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
