import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { logTags } from "./scripts/logTags.mjs";

export default defineConfig({
	plugins: [react(), logTags()],
	// What the app ships under its own paths: "assets/…", "packages/…", icons.
	publicDir: "content/shipped",
	build: {
		assetsDir: "built",
		outDir: "dist/app",
		target: "es2023",
	},
	worker: { format: "es" },
	optimizeDeps: { exclude: ["@ffmpeg/core"] },
});
