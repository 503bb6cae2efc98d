import { readlinkSync } from "node:fs";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type BrowserContextOptions, chromium, type Page } from "playwright";
import { findChromium } from "../scripts/chromium.mjs";
import { knowTour } from "./knownApp.mjs";

/** A phone that loses its power: what it had on its disk is there at the next start. */
export async function killableBrowser(
	options: Pick<
		BrowserContextOptions,
		"deviceScaleFactor" | "serviceWorkers"
	> = {},
) {
	const profile = await mkdtemp(join(tmpdir(), "klipora-killed-"));
	let kill = () => {};
	return {
		/** The folder that it leaves behind. */
		profile,
		async start(): Promise<Page> {
			kill();
			const context = await chromium.launchPersistentContext(profile, {
				executablePath: findChromium(),
				viewport: { width: 390, height: 844 },
				hasTouch: true,
				isMobile: true,
				...options,
			});
			context.setDefaultTimeout(90_000);
			await knowTour(context);
			const [, pid] = /-(\d+)$/.exec(
				readlinkSync(join(profile, "SingletonLock")),
			) as RegExpExecArray;
			kill = () => {
				kill = () => {};
				process.kill(-Number(pid), "SIGKILL");
			};
			return context.pages()[0] ?? (await context.newPage());
		},
		/** Ends all of its processes at once, without a farewell. */
		kill: () => kill(),
		remove: () => rm(profile, { recursive: true, force: true }),
	};
}
