import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { gzipSync } from "node:zlib";

/** More makes people wait for home who have a slow network or an old phone. */
export const mostStartScript = 175;

/** How many KB of script a page has fetched until home could be used; the app lies in `folder`. */
export async function startScriptOf(page, folder) {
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
			async (path) => gzipSync(await readFile(join(folder, path))).length,
		),
	);
	return sizes.reduce((sum, size) => sum + size, 0) / 1024;
}
