import { defineConfig } from "vite";

/** Bundles the server into one file that plain Node runs. */
export default defineConfig({
	publicDir: false,
	build: {
		ssr: "server/main.ts",
		outDir: "dist/server",
		target: "node22",
		rollupOptions: { output: { entryFileNames: "main.js" } },
	},
	// The database brings files of its own.
	ssr: { noExternal: true, external: ["@electric-sql/pglite"] },
});
