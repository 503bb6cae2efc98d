import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { gzipSync } from "node:zlib";
import { serveBuiltApp } from "./builtApp.mjs";

/** How much script a phone fetches until home can be used: at most 200 KB. */
export default async function ({ browser, folder, report }) {
	const app = await serveBuiltApp(folder);
	const page = await browser.newPage();
	try {
		await page.goto(app.address);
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
	} finally {
		await page.close();
		await app.close();
	}
}
