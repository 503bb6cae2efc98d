import { playwright } from "@vitest/browser-playwright";
import {
	defineConfig,
	type TestProjectInlineConfiguration,
} from "vitest/config";
import { briefBrowser } from "./test/briefBrowser.ts";
import { builtEngines } from "./test/builtEngines.ts";
import { LongOnesFirst } from "./test/longOnesFirst.ts";
import { testKinds } from "./test/testKinds.ts";
import { translateLess } from "./test/translateLess.ts";

const everywhere = {
	// Machines are sometimes busy: only what hangs shall fail by time.
	testTimeout: 300_000,
	hookTimeout: 240_000,
	expect: { poll: { timeout: 90_000 } },
	// Players and encoders have threads of their own.
	maxWorkers: "50%",
};

// Fingers, films and recorded sound run in real time; the report names what needed it.
const onceMore = { retry: 2 };

const inBrowser = (
	name: string,
	options: TestProjectInlineConfiguration["test"],
) => ({
	extends: "./vite.config.ts",
	plugins: [builtEngines(), testKinds()],
	test: {
		...everywhere,
		name,
		setupFiles: "test/freshStorage.ts",
		...onceMore,
		...options,
		browser: {
			enabled: true,
			headless: true,
			screenshotFailures: false,
			viewport: { width: 390, height: 844 },
			provider: playwright({
				launchOptions: briefBrowser,
				contextOptions: { hasTouch: true },
			}),
			instances: [{ browser: "chromium" as const }],
		},
	},
});

// Pure logic runs in Node (`*.test.ts`); whatever touches files, canvas, media
// or screens runs in a real browser (`*.browser.test.ts`); and what a user does
// with the whole app is tried with the built one (`*.app.test.ts`).
export default defineConfig({
	test: {
		sequence: { sequencer: LongOnesFirst },
		// What a failed test still awaited of a page ends with that page: its next try counts.
		onUnhandledError: ({ message }) => !/^\w+\.waitFor\w*: /.test(message),
		projects: [
			{
				test: {
					...everywhere,
					name: "node",
					execArgv: [translateLess],
					include: ["**/*.test.{ts,tsx}"],
					exclude: [
						"**/*.browser.test.*",
						"**/*.app.test.*",
						"node_modules",
						"dist",
					],
				},
			},
			{
				test: {
					...everywhere,
					name: "app",
					execArgv: [translateLess],
					// Whole apps need the machine for themselves: after all others.
					sequence: { groupOrder: 1 },
					include: ["**/*.app.test.ts"],
					exclude: ["node_modules", "dist"],
					globalSetup: "test/buildApp.ts",
					...onceMore,
					// Phones that go through the app side by side.
					maxConcurrency: 6,
				},
			},
			inBrowser("browser", {
				include: ["**/*.browser.test.{ts,tsx}"],
				exclude: ["**/*.live.browser.test.*", "node_modules", "dist"],
			}),
			// What is recorded and played in real time stumbles over other tests: it comes last.
			inBrowser("live", {
				include: ["**/*.live.browser.test.{ts,tsx}"],
				exclude: ["node_modules", "dist"],
				sequence: { groupOrder: 2 },
				maxWorkers: 1,
			}),
		],
	},
});
