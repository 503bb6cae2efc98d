/*
 * Fills a test server's feed, then alternates between asking for one page and reading a template
 * id that nobody has. Both go through the same timer, so connection and JSON parsing count on both
 * sides of the ratio.
 */
import { randomUUID } from "node:crypto";
import { openTestServer } from "../server/testing/testServer.ts";
import { fillFeed } from "./fullFeed.mjs";
import { median } from "./median.ts";

// How long a page of 20 out of 10,000 templates takes, wherever it lies, against an empty
// answer of the same server: at most 3 times.

const rounds = 400;

export default async function ({ report }) {
	const server = await openTestServer();
	try {
		const phone = server.visitor();
		await fillFeed(server, phone);
		const timed = async (times, ask) => {
			const began = performance.now();
			const answer = await (await ask()).json();
			times.push(performance.now() - began);
			return answer;
		};
		const [pages, empty] = [[], []];
		// Each order keeps its own cursor, with null for the first page. 400 rounds make 200 pages
		// per order, so each walk goes 4,000 templates deep and stays within the 10,000.
		const places = { newest: null, mostLiked: null };
		for (let round = 0; round < rounds; round++) {
			const sort = round % 2 ? "newest" : "mostLiked";
			const { templates, next } = await timed(pages, () =>
				phone("call/template_feed", { sort, after: places[sort] }),
			);
			if (templates.length !== 20) throw new Error("The page isn't full");
			places[sort] = next;
			const tid = randomUUID();
			const none = await timed(empty, () =>
				phone("call/template_read", { tid }),
			);
			if (none.template !== null) throw new Error("The answer isn't empty");
		}
		report("feed-page-time", median(pages), "ms");
		report("feed-page", median(pages) / median(empty), "×");
	} finally {
		await server.close();
	}
}
