import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { gzipSync } from "node:zlib";
import { withBuiltApp } from "./builtApp.mjs";

/** How much script a phone fetches until home can be used: at most 200 KB. */
export default async function (run) {
	const { report } = run;
	await withBuiltApp(run, async (page, app) => {
		await page.waitForFunction(() => performance.getEntriesByName("home")[0]);
		const scripts = await page.evaluate(() => {
			const [home] = performance.getEntriesByName("home");
			return performance
				.getEntriesByType("resource")
				.filter(({ startTime }) => startTime < home.startTime)
				.map(({ name }) => new URL(name).pathname)
				.filter((path) => path.endsWith(".js"));
		});
		const sizes = await Promise.all(
			scripts.map(
				async (path) => gzipSync(await readFile(join(app.outDir, path))).length,
			),
		);
		const total = sizes.reduce((sum, size) => sum + size, 0);
		report("start-script-kb", total / 1024, "KB");
	});
}
