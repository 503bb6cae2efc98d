import { readFileSync } from "node:fs";
import { join } from "node:path";
import { appHeaders } from "../server/appHeaders.ts";
import { root } from "./install.mjs";
import { listShipped, shipped, versionOf } from "./shippedFiles.mjs";

const name = "service-worker";

/** With these, a text is seen as it is typed, also where no editor was open while there was a network. */
const firstWords = [
	"/packages/gui_editor_video/assets/lottie_texts/static.json",
	"/packages/gui_editor/assets/text_overlay/fonts/Lexend.ttf",
];

/** Builds the service worker and tells it which files this version consists of. */
export function serviceWorker() {
	return {
		name,
		apply: "build",
		enforce: "post",
		config: () => ({
			build: {
				rolldownOptions: {
					input: {
						index: join(root, "index.html"),
						[name]: join(root, "src/platform/offline/serviceWorker.ts"),
					},
					output: {
						entryFileNames: (chunk) =>
							chunk.name === name ? `${name}.js` : "built/[name]-[hash].js",
					},
				},
			},
		}),
		generateBundle: {
			order: "post",
			handler(_options, bundle) {
				const worker = bundle[`${name}.js`];
				const versions = {};
				// The device keeps the headers with each file.
				const headers = versionOf(JSON.stringify(appHeaders())).slice(0, 4);
				for (const file of Object.values(bundle))
					if (
						file !== worker &&
						!file.fileName.endsWith(".map") &&
						!isContent(file.fileName)
					)
						versions[
							file.fileName === "index.html" ? "/" : `/${file.fileName}`
						] = versionOf(file.code ?? file.source) + headers;
				// The list of the content has the versions of that.
				for (const path of listShipped())
					if (!isContent(path))
						versions[encodeURI(`/${path}`)] = versionOf(
							readFileSync(join(shipped, path)),
						);
				const needed = Object.keys(versions).filter((path) =>
					/^\/$|^\/built\/.*\.(js|css)$|^\/asset-index\.json$/.test(path),
				);
				needed.push(...firstWords);
				const files = JSON.stringify({ versions, needed });
				worker.code = `self.appFiles=${files};\n${worker.code}`;
			},
		},
	};
}

const isContent = (path) => /^(assets|packages)\//.test(path);
