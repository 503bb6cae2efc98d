import { globSync } from "node:fs";
import { basename } from "node:path";
import { defineConfig } from "vite";

/** Bundles the server into one file that plain Node runs, with what it runs beside that. */
export default defineConfig({
	publicDir: false,
	build: {
		ssr: true,
		outDir: "dist/server",
		target: "node22",
		rollupOptions: {
			input: {
				main: "server/main.ts",
				makeDatabase: "server/database/makeDatabase.ts",
				prepareDatabase: "server/database/prepareDatabase.ts",
				...Object.fromEntries(
					globSync("server/programs/*.ts").map((file) => [
						basename(file, ".ts"),
						file,
					]),
				),
			},
			// All in one folder, where they find one another.
			output: { entryFileNames: "[name].js", chunkFileNames: "[name].js" },
		},
	},
	// These bring files of their own.
	ssr: {
		noExternal: true,
		external: ["@electric-sql/pglite", "onnxruntime-web", "sherpa-onnx-node"],
	},
});
