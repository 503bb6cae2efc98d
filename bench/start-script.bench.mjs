import { execFileSync } from "node:child_process";
import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { gzipSync } from "node:zlib";
import { preview } from "vite";

/** How much script a phone fetches until home can be used: at most 200 KB. */
export default async function ({ browser, folder, report }) {
	const outDir = join(folder, "app");
	// A process of its own: this one serves development builds.
	execFileSync(
		"npx",
		[
			"vite",
			"build",
			"--outDir",
			outDir,
			"--logLevel",
			"error",
			"--bypass-lock",
		],
		{ env: { ...process.env, NODE_ENV: "production" }, stdio: "inherit" },
	);
	const server = await preview({
		logLevel: "error",
		build: { outDir },
		preview: { port: 0 },
	});
	const page = await browser.newPage();
	try {
		await page.goto(server.resolvedUrls.local[0]);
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
				async (path) => gzipSync(await readFile(join(outDir, path))).length,
			),
		);
		const total = sizes.reduce((sum, size) => sum + size, 0);
		report("start-script-kb", total / 1024, "KB");
	} finally {
		await page.close();
		await server.close();
	}
}
