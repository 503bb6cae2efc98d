/*
 * Runs a GifService behind a real local HTTP server and lets it ask a second one that plays the
 * GIF service, then checks both what the app receives and what the service was asked. The playing
 * server notes each request it gets, so the tests look at the last note or at how many were added.
 * Most of the tests share one GifService and what it remembers, so their order matters: the
 * pictures can be fetched because an earlier test has listed them.
 */
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { GifService } from "./gifService.ts";

const key = "0123456789abcdef0123456789abcdef";
const asked: URL[] = [];
const open: Server[] = [];
let service = "";
let own = "";
/** Who asks now. */
let visitor: object | undefined = {};

async function serve(
	answer: Parameters<typeof createServer>[1],
): Promise<string> {
	const server = createServer(answer);
	open.push(server);
	// Port 0 lets the system choose a free one, which is known only once the server listens.
	await new Promise<void>((ready) => server.listen(0, "127.0.0.1", ready));
	return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
}

/** Like the service: lists of media, and their files. */
beforeAll(async () => {
	const medium = (id: string, url = `${service}/${id}.gif`) => ({
		id,
		title: id,
		images: { original: { url, width: "200", height: "100" } },
	});
	service = await serve((request, response) => {
		const url = new URL(request.url ?? "", service);
		// Noted before the kinds of request are told apart, so fetched pictures and failures count
		// too.
		asked.push(url);
		if (url.pathname.endsWith(".gif")) {
			response.writeHead(200, { "content-type": "image/gif" });
			response.end("GIF89a");
		} else if (url.searchParams.get("q") === "broken") {
			response.writeHead(500).end();
		} else
			response.end(
				JSON.stringify({
					data: [
						medium("a-B_1"),
						medium("../../etc"),
						medium("elsewhere", "http://127.0.0.2:1/x.gif"),
					],
				}),
			);
	});
	const gifs = new GifService({ gifKey: key, gifService: service });
	own = await serve((request, response) =>
		gifs.answer(request, response, async () => visitor),
	);
});

afterAll(() => {
	for (const server of open) server.close();
});

test("the server asks the service with its key and for everybody's eyes; the app gets neither", async () => {
	const answer = await fetch(
		`${own}/api/gifs?kind=sticker&search=cats&from=48`,
	);
	const text = await answer.text();
	// The medium "../../etc" is dropped for its id, while "elsewhere" stays: its address is
	// checked only when its picture is wanted.
	expect(JSON.parse(text).gifs).toEqual([
		{ id: "a-B_1", title: "a-B_1", aspect: 2 },
		{ id: "elsewhere", title: "elsewhere", aspect: 2 },
	]);
	expect(text).not.toContain(key);
	const { pathname, searchParams } = asked.at(-1) as URL;
	expect(pathname).toBe("/v1/stickers/search");
	expect(Object.fromEntries(searchParams)).toEqual({
		api_key: key,
		rating: "pg-13",
		q: "cats",
		limit: "48",
		offset: "48",
	});
	await fetch(`${own}/api/gifs?kind=gif`);
	expect(asked.at(-1)?.pathname).toBe("/v1/gifs/trending");
});

test("the service is asked for a list once, and for visitors only", async () => {
	const before = asked.length;
	const list = async (search: string) =>
		(await fetch(`${own}/api/gifs?search=${search}`)).status;
	// Trimmed and in lower case, the three are the same question. They come at once, so the later
	// ones must find a promise that may still be pending.
	expect(await Promise.all(["Dogs", "dogs", "dogs%20"].map(list))).toEqual([
		...[200, 200, 200],
	]);
	expect(asked).toHaveLength(before + 1);
	visitor = undefined;
	expect(await list("dogs")).toBe(401);
	expect((await fetch(`${own}/api/gifs/a-B_1/whole`)).status).toBe(401);
	visitor = {};
	// What has failed is asked for anew.
	vi.spyOn(console, "error").mockImplementation(() => {});
	expect([await list("broken"), await list("broken")]).toEqual([502, 502]);
	// One for the dogs and two for the broken search; the refused visitor added none.
	expect(asked).toHaveLength(before + 3);
	vi.restoreAllMocks();
});

test("pictures come through the server, only by plain ids and only from the service", async () => {
	const file = await fetch(`${own}/api/gifs/a-B_1/whole`);
	expect(file.headers.get("content-type")).toBe("image/gif");
	expect(await file.text()).toBe("GIF89a");
	const before = asked.length;
	const statusOf = async (path: string) =>
		(await fetch(`${own}/api/gifs/${path}`)).status;
	// An encoded slash doesn't split the path, so this arrives as one id and fails for its dots
	// and percent signs.
	expect(await statusOf("..%2f..%2fetc/whole")).toBe(400);
	expect(await statusOf("a-B_1/other")).toBe(400);
	expect(await statusOf("elsewhere/whole")).toBe(404);
	expect(asked).toHaveLength(before);
});

test("without a key there is no service, and one that fails is told without the key", async () => {
	const none = new GifService({ gifService: service });
	const address = await serve((request, response) =>
		none.answer(request, response, async () => visitor),
	);
	// The visitor is signed in here, so the 404 comes from the missing key.
	expect((await fetch(`${address}/api/gifs`)).status).toBe(404);

	const error = vi.spyOn(console, "error").mockImplementation(() => {});
	expect((await fetch(`${own}/api/gifs?search=broken`)).status).toBe(502);
	expect(JSON.stringify(error.mock.calls)).not.toContain(key);
	error.mockRestore();
});
