import { defineConfig } from "vite";

/** Bundles the server into one file that plain Node runs, and one that makes its database. */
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
			},
			output: { entryFileNames: "[name].js" },
		},
	},
	// The database brings files of its own.
	ssr: { noExternal: true, external: ["@electric-sql/pglite"] },
});
