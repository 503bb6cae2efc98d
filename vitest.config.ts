import { playwright } from "@vitest/browser-playwright";
import { defineConfig } from "vitest/config";
import { findChromium } from "./scripts/chromium.mjs";

// Machines are sometimes busy: only what hangs shall fail by time.
const patience = { testTimeout: 60_000, hookTimeout: 120_000 };

// Pure logic runs in Node (`*.test.ts`); whatever touches files, canvas, media
// or screens runs in a real browser (`*.browser.test.ts`).
export default defineConfig({
	test: {
		projects: [
			{
				test: {
					...patience,
					name: "node",
					include: ["**/*.test.{ts,tsx}"],
					exclude: ["**/*.browser.test.*", "node_modules", "dist"],
				},
			},
			{
				extends: "./vite.config.ts",
				test: {
					...patience,
					name: "browser",
					// Players and encoders have threads of their own.
					maxWorkers: "50%",
					include: ["**/*.browser.test.{ts,tsx}"],
					exclude: ["node_modules", "dist"],
					browser: {
						enabled: true,
						headless: true,
						screenshotFailures: false,
						viewport: { width: 390, height: 844 },
						provider: playwright({
							launchOptions: { executablePath: findChromium() },
							contextOptions: { hasTouch: true },
						}),
						instances: [{ browser: "chromium" }],
					},
				},
			},
		],
	},
});
