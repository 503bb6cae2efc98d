import { once } from "node:events";
import { IncomingMessage, ServerResponse } from "node:http";
import { type AddressInfo, connect, Socket } from "node:net";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createPhoneServer } from "../phoneServer.ts";
import { LiveDocuments } from "./liveDocuments.ts";

let tell: (path?: string) => void;
let reads: number;
let content: number;
let ask: (account: string) => Promise<ReadableStreamDefaultReader<string>>;
let documents: LiveDocuments;
let port: number;
let close: () => void;

beforeEach(async () => {
	const listen = async (_: string, hear: typeof tell) => {
		tell = hear;
	};
	documents = await LiveDocuments.open({ listen }, 30);
	[reads, content] = [0, 0];
	const server = createPhoneServer((request, response) =>
		documents.send(
			{
				id: request.url as string,
				session: "",
				// Those with a number are guests of one network.
				network: request.url?.replace(/\d+/, "") as string,
			},
			{
				film: {
					path: "film",
					isPublic: request.url?.startsWith("/fan"),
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
	({ port } = server.address() as AddressInfo);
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

afterEach(() => {
	vi.useRealTimers();
	close();
});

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

test("what everybody may see is read once for all of them", async () => {
	const fans = await Promise.all(
		Array.from({ length: 25 }, (_, place) => ask(`fan${place}`)),
	);
	const heard = async () => {
		for (const fan of fans)
			expect((await fan.read()).value).toContain(` ${content}"`);
	};
	await heard();
	content = 1;
	tell("film");
	await heard();
	expect(reads).toBe(2);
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

test("what nobody reads ends quietly, and ends no server", async () => {
	vi.useFakeTimers({ toFake: ["setInterval"] });
	// Behind a proxy whose phone doesn't read, an answer that has ended stays open.
	const unread = new ServerResponse(new IncomingMessage(new Socket()));
	const faults: Error[] = [];
	unread.on("error", (fault) => faults.push(fault));
	const film = { path: "film", read: async () => "whole", isLast: () => true };
	documents.send({ id: "ann", session: "", network: "hers" }, { film }, unread);
	await expect.poll(() => unread.writableEnded).toBe(true);
	vi.advanceTimersByTime(60_000);
	await new Promise(setImmediate);
	expect(faults).toEqual([]);

	// Whoever asks twice at once has the second answer wait behind one that never ends.
	const hasty = connect(port, "127.0.0.1", () =>
		hasty.write("GET /ann HTTP/1.1\r\nhost: a\r\n\r\n".repeat(2)),
	);
	await once(hasty.resume(), "close");
});
