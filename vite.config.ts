import react from "@vitejs/plugin-react";
import { defaultClientConditions, defineConfig } from "vite";
import { apiServer } from "./scripts/apiServer.mjs";
import { assetIndex } from "./scripts/assetIndex.mjs";
import { bareEntries } from "./scripts/bareEntries.mjs";
import { codeGroups } from "./scripts/codeGroups.mjs";
import { compressBuild } from "./scripts/compressBuild.mjs";
import { hideMaps } from "./scripts/hideMaps.mjs";
import { licencesShown } from "./scripts/licencesShown.mjs";
import { logTags } from "./scripts/logTags.mjs";
import { serviceWorker } from "./scripts/serviceWorker.mjs";
import { stillPictures } from "./scripts/stillPictures.mjs";
import { developmentHeaders } from "./server/appHeaders.ts";

/** How long a build takes is no news to who only wants to start the app. */
const checks = { bundlerTimings: false, pluginTimings: false };

export default defineConfig({
	plugins: [
		react(),
		logTags(),
		assetIndex(),
		apiServer(),
		serviceWorker(),
		stillPictures(),
		codeGroups(),
		compressBuild(),
		hideMaps(),
		licencesShown(),
	],
	// What the app ships under its own paths: "assets/…", "packages/…", icons.
	publicDir: "content/shipped",
	// A missing file is a 404, never the start page.
	appType: "mpa",
	server: { headers: developmentHeaders },
	preview: { headers: developmentHeaders },
	build: {
		assetsDir: "built",
		outDir: "dist/app",
		target: "es2023",
		// The server reads them, and hands them to nobody.
		sourcemap: "hidden",
		// Engines are large, and fetched only by who needs them.
		chunkSizeWarningLimit: Infinity,
		rolldownOptions: { checks },
	},
	resolve: {
		// Its program is a file of its own, which threads start from.
		conditions: ["onnxruntime-web-use-extern-wasm", ...defaultClientConditions],
	},
	worker: {
		format: "es",
		plugins: () => [bareEntries(), licencesShown()],
		rolldownOptions: { checks },
	},
	optimizeDeps: {
		exclude: ["@ffmpeg/core"],
		// Found only once a worker or a screen starts, which would reload the page.
		include: [
			"@mediabunny/aac-encoder",
			"@shiguredo/rnnoise-wasm",
			"fflate",
			"idb",
			"libheif-js/libheif-wasm/libheif-bundle.mjs",
			"mediabunny",
			"onnxruntime-web/wasm",
			"react",
			"react-dom",
			"react-dom/client",
			"react/jsx-dev-runtime",
			"signalsmith-stretch",
			"utif2",
			"zod",
		],
	},
});
