import { once } from "node:events";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { afterEach, beforeEach, expect, test } from "vitest";
import { LiveDocuments } from "./liveDocuments.ts";

let tell: (path?: string) => void;
let reads: number;
let content: number;
let ask: (account: string) => Promise<ReadableStreamDefaultReader<string>>;
let close: () => void;

beforeEach(async () => {
	const listen = async (_: string, hear: typeof tell) => {
		tell = hear;
	};
	const documents = await LiveDocuments.open({ listen }, 30);
	[reads, content] = [0, 0];
	const server = createServer((request, response) =>
		documents.send(
			{
				id: request.url as string,
				// Those with a number are guests of one network.
				network: request.url?.replace(/\d+/, "") as string,
			},
			{
				film: {
					path: "film",
					read: async () => {
						reads++;
						return `${request.url} ${content}`;
					},
				},
			},
			response,
		),
	).listen(0, "127.0.0.1");
	await once(server, "listening");
	const { port } = server.address() as AddressInfo;
	ask = async (account) => {
		const { status, body } = await fetch(`http://127.0.0.1:${port}/${account}`);
		if (status !== 200 || !body) throw new Error(String(status));
		return body.pipeThrough(new TextDecoderStream()).getReader();
	};
	close = () => {
		server.closeAllConnections();
		server.close();
	};
});

afterEach(() => close());

test("one read serves all who watch the same, and each account sees its own", async () => {
	const anns = await Promise.all(Array.from({ length: 20 }, () => ask("ann")));
	const bob = await ask("bob");
	const heard = async (name: string, readers: typeof anns) => {
		for (const reader of readers)
			expect((await reader.read()).value).toContain(`"/${name} ${content}"`);
	};
	await heard("ann", anns);
	await heard("bob", [bob]);
	expect(reads).toBe(2);
	content = 1;
	tell("film");
	await heard("ann", anns);
	await heard("bob", [bob]);
	expect(reads).toBe(4);

	// Somebody's share is full; others still get in.
	await expect(ask("ann")).rejects.toThrow("429");
	await ask("eve");
	await anns[0]?.cancel();
	await expect.poll(() => ask("ann").then(() => "in", String)).toBe("in");
});

test("one network leaves room for others, however many guests it is", async () => {
	const guests = await Promise.all(
		Array.from({ length: 30 }, (_, place) => ask(`guest${place}`)),
	);
	await expect(ask("guest30")).rejects.toThrow("429");
	await ask("bob");
	await guests[0]?.cancel();
	await expect.poll(() => ask("guest30").then(() => "in", String)).toBe("in");
});
