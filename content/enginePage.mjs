import { chromium } from "playwright";
import { createServer } from "vite";
import { findChromium } from "../scripts/chromium.mjs";
import { goOnWithCurrentNode } from "../scripts/currentNode.mjs";

goOnWithCurrentNode();

/** An empty page in a browser that imports any of the app's sources, and so has its engines. */
export async function openEnginePage() {
	const server = await createServer({
		server: { port: 0, hmr: false, watch: null },
	});
	await server.listen();
	const browser = await chromium.launch({ executablePath: findChromium() });
	const page = await browser.newPage();
	page.on("pageerror", (error) => console.error(error));
	page.on("console", (message) => {
		const text = message.text();
		const isWrong = message.type() === "error" || text.includes("shader");
		// Vite's own script misses the news of changes, of which there are none.
		if (isWrong && !message.location().url.includes("/@vite/"))
			console.error(text);
	});
	await page.route("**/blank", (route) =>
		route.fulfill({ contentType: "text/html", body: "<!doctype html>" }),
	);
	await page.goto(new URL("blank", server.resolvedUrls.local[0]).href);
	return {
		page,
		server,
		async close() {
			await browser.close();
			await server.close();
		},
	};
}
