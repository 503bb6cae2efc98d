import { createPhoneServer } from "../server/phoneServer.ts";
import { serveApp } from "../server/serveApp.ts";
import { openTestBackend } from "../server/testing/testBackend.ts";
import { visitorOf } from "../server/testing/testVisitor.ts";
import { serveBuiltApp } from "./builtApp.mjs";
import { countFrames, fingerOn, reportEmptyPage, share } from "./frames.mjs";
import { feedLength, fillFeed } from "./fullFeed.mjs";

// How well a feed of 10,000 templates keeps up with a finger on a cheap phone: at least
// 95 % of all frames come in time.

export default async function ({ browser, folder, report }) {
	await reportEmptyPage({ browser, report });
	const app = await serveBuiltApp(folder);
	// The app and its server have one address.
	let backend;
	const server = createPhoneServer((request, response) =>
		request.url.startsWith("/api/")
			? backend.answer(request, response)
			: serveApp(app.outDir, request, response),
	).listen(0);
	const address = `http://localhost:${server.address().port}`;
	backend = await openTestBackend(address);
	const page = await browser.newPage();
	try {
		await fillFeed({ ...backend, address }, visitorOf(address));
		await page.goto(address);
		const templates = page.getByRole("heading", { name: "Templates" });
		await templates.locator("..").getByRole("button").tap();
		await page.locator("[data-tid]").first().waitFor();
		// Nobody looks at them on the way there.
		await page.route("**/api/tpl/**", (route) => route.abort());
		await page.evaluate(wholeFeed, feedLength);
		await page.unroute("**/api/tpl/**");
		await page.evaluate(middleOfFeed);
		await page.waitForTimeout(3000);

		const { finger, slowDown, sweep } = await fingerOn(page);
		// Nobody brings thousands within seconds: what that left behind would be cleared away
		// beneath the finger.
		await finger.send("HeapProfiler.collectGarbage");
		await slowDown();
		const frames = await countFrames(page, async () => {
			for (const way of [-1, -1, -1, -1, 1, 1, -1, -1, -1, -1])
				await sweep(195, 420 - way * 250, way * 500);
		});
		report("feed-frames", share(frames), "%");
	} finally {
		await page.close();
		server.closeAllConnections();
		server.close();
		await backend.close();
		await app.close();
	}
}

/** Has all pages come. */
async function wholeFeed(templates) {
	const card = document.querySelector("[data-tid]");
	let list = card;
	while (getComputedStyle(list).overflowY !== "auto") list = list.parentElement;
	// Two stand beside each other.
	const height = (templates / 2) * card.getBoundingClientRect().height;
	while (list.scrollHeight < height) {
		list.scrollTop = list.scrollHeight;
		await new Promise((done) => setTimeout(done, 20));
	}
	window.feed = list;
}

function middleOfFeed() {
	window.feed.scrollTop = window.feed.scrollHeight / 2;
}
