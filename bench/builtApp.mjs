import { execFileSync } from "node:child_process";
import { existsSync } from "node:fs";
import { join } from "node:path";
import { preview } from "vite";

/** The app as users get it, built once a run: its address and the folder it lies in. */
export async function serveBuiltApp(folder) {
	const outDir = join(folder, "app");
	// A process of its own: this one serves development builds.
	if (!existsSync(outDir))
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
	return {
		outDir,
		address: server.resolvedUrls.local[0],
		close: () => server.close(),
	};
}

/** Has the built app open on a page of its own until `act` is over. */
export async function withBuiltApp({ browser, folder }, act) {
	const app = await serveBuiltApp(folder);
	const page = await browser.newPage();
	try {
		await page.goto(app.address);
		await act(page, app);
	} finally {
		await page.close();
		await app.close();
	}
}
