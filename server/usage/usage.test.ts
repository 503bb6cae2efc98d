/*
 * Drives a whole server over HTTP, with a small local HTTP server in the place of the measuring
 * service and a temporary folder as the built app. The tests share the server, its database and
 * the list of passed-on requests, so their order counts: the first expects exactly one crash, one
 * kind of event and two passed-on requests, and then empties both tables. Reports start from one
 * valid example, of which a test replaces what it is about.
 */
import { randomUUID } from "node:crypto";
import { mkdir, mkdtemp, rm, writeFile } from "node:fs/promises";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { sql } from "kysely";
import { afterAll, beforeAll, expect, test } from "vitest";
import type { UsageReport } from "../../protocol/usage.ts";
import { operatorKey } from "../operator/isOperator.ts";
import { readSettings } from "../settings.ts";
import { openTestServer, type TestServer } from "../testing/testServer.ts";
import { idOf, visitorOf } from "../testing/testVisitor.ts";
import { Usage } from "./usage.ts";

const secret = "the operator's";
const passedOn: string[] = [];
/**
 * Keeps address and body as one text, so that a single pattern can check the query and the JSON
 * together.
 */
const service = createServer(async (request, response) => {
	let body = "";
	for await (const part of request) body += part;
	passedOn.push(`${request.url} ${body}`);
	response.writeHead(204).end();
});
let server: TestServer;
/** A built app of one file. */
let app: string;

beforeAll(async () => {
	// Port 0 lets the system choose a free one, which is known only once the service listens;
	// hence the wait before address() is read.
	await new Promise<void>((done) => service.listen(0, "127.0.0.1", done));
	const { port } = service.address() as AddressInfo;
	const address = `http://127.0.0.1:${port}`;
	const measuring = { id: "G-1", secret: "s", address };
	app = await mkdtemp(join(tmpdir(), "klipora-app-"));
	await mkdir(join(app, ".maps"));
	const map = {
		version: 3,
		sources: ["../src/home.ts"],
		sourcesContent: ["const one = 1;\n"],
		names: [],
		// What the build has written itself, and then a line of ours.
		mappings: "A,CAAA",
	};
	await writeFile(join(app, ".maps/home.js.map"), JSON.stringify(map));
	server = await openTestServer("all in itself", { secret, measuring, app });
});

// The server closes first, since it is what uses the service and the folder.
afterAll(async () => {
	await server.close();
	service.close();
	await rm(app, { recursive: true });
});

const report: UsageReport = {
	phone: randomUUID(),
	version: "1.0.0",
	browser: "Some browser",
	session: 1_700_000_000,
	tier: "pro",
	events: [
		{
			name: "editor_tool_tap",
			parameters: { tool: "crop" },
			ago: 60,
			seenMs: 1500,
		},
	],
	crashes: [
		{
			kind: "TypeError",
			frames: ["built/gone.js:1:2"],
			steps: ["a"],
			count: 3,
		},
	],
};

/**
 * The changes replace whole top-level fields: a new "events" takes the place of the entire list
 * and isn't merged with it.
 */
async function send(changes: object = {}): Promise<number> {
	const body = JSON.stringify({ ...report, ...changes });
	const method = "POST";
	return (await fetch(`${server.address}/api/usage`, { method, body })).status;
}

test("only names of ours are kept, for the operator, a service and 90 days", async () => {
	const [event] = report.events;
	const [crash] = report.crashes;
	// Each change breaks one rule: an unknown field, an unknown parameter, a value that is no name
	// of ours, an extra field of a crash, and a frame outside the built app. One such fault
	// refuses the whole report.
	for (const changes of [
		{ email: "ann@example.com" },
		{ events: [{ ...event, parameters: { file: "crop" } }] },
		{ events: [{ ...event, parameters: { tool: "Anna's wedding.mp4" } }] },
		{ crashes: [{ ...crash, message: "Dear Anna" }] },
		{ crashes: [{ ...crash, frames: ["../secret.js:1:1"] }] },
	])
		expect(await send(changes), JSON.stringify(changes)).toBe(422);
	for (let time = 0; time < 2; time++) expect(await send()).toBe(204);
	// The server answers before it has passed a report on, so the requests have to be waited for.
	// The five refused reports add none.
	await expect.poll(() => passedOn.length).toBe(2);
	expect(passedOn[0]).toMatch(
		/measurement_id=G-1.*"tier":{"value":"pro"}.*"params":{"tool":"crop","session_id":1700000000,"engagement_time_msec":1500}/,
	);

	const show = (key: string) =>
		fetch(`${server.address}/api/usage`, {
			headers: { authorization: `Bearer ${key}` },
		});
	expect((await show("guessed")).status).toBe(403);
	// Both reports tell of the same crash 3 times, which makes one row with 6. Its place stays as
	// it was sent, because the app has no map for that file.
	expect(await (await show(operatorKey(secret))).json()).toMatchObject({
		crashes: [{ kind: "TypeError", places: "built/gone.js:1:2", count: 6 }],
		events: [{ name: "editor_tool_tap", parameters: { tool: "crop" } }],
	});

	const { database } = server;
	// One day past the 90 that rows are kept.
	const old = sql<Date>`now() - interval '91 days'`;
	await database.updateTable("usageEvents").set({ at: old }).execute();
	await database.updateTable("crashes").set({ lastAt: old }).execute();
	// Tidying starts in the constructor, so a second instance on the same database does at once
	// what the server's own does every six hours.
	const next = new Usage(
		database,
		readSettings({ DATA_FOLDER: server.folder, SECRET: secret }),
	);
	// Counts the rows of both tables together; it is polled because the constructor doesn't wait
	// for its tidying.
	const left = async () =>
		(await database.selectFrom("usageEvents").selectAll().execute()).length +
		(await database.selectFrom("crashes").selectAll().execute()).length;
	await expect.poll(left).toBe(0);
	await next.close();
});

test("nobody learns which private template somebody has opened", async () => {
	// The first id belongs to no template at all, the second to a private one.
	const [ours, theirs] = [randomUUID(), randomUUID()];
	const author = visitorOf(server.address);
	await author("auth/sign-in/anonymous", {});
	await server.database
		.insertInto("templates")
		.values({
			id: theirs,
			owner: await idOf(author),
			name: "Our wedding",
			description: "",
			status: "private",
			facts: "{}",
			film: "{}",
			files: "{}",
		})
		.execute();
	const events = [ours, theirs].map((tid) => ({
		name: "tpl_card_tap",
		parameters: { source: "browse", tid },
		ago: 1,
	}));
	expect(await send({ events })).toBe(204);
	const kept = await server.database
		.selectFrom("usageEvents")
		.select("parameters")
		.where("name", "=", "tpl_card_tap")
		.execute();
	// The event itself is kept either way; only the id of the private template is gone from it.
	expect(kept.map(({ parameters }) => parameters.tid)).toEqual([
		ours,
		undefined,
	]);
});

test("crashes are told by their places in our sources, as far as these have any", async () => {
	// The map leads column 2 to a line of the source and column 1 to none, so the first frame is
	// translated and the second stays as it is.
	const frames = ["built/home.js:1:2", "built/home.js:1:1"];
	const crashes = [{ ...report.crashes[0], frames }];
	expect(await send({ crashes })).toBe(204);
	const { database } = server;
	const kept = database.selectFrom("crashes").select("places");
	expect(await kept.execute()).toContainEqual({
		places: "src/home.ts:1:1  const one = 1;\nbuilt/home.js:1:1",
	});
});

test("one network has few reports, from however many of its addresses", async () => {
	const body = JSON.stringify(report);
	const statuses = await Promise.all(
		Array.from({ length: 200 }, async (_, phone) => {
			// Only the fifth group differs, so all 200 addresses share the first four,
			// 2001:db8:0:9, and count as one network.
			const headers = { "x-forwarded-for": `2001:db8:0:9:${phone}::1` };
			const sent = { method: "POST", body, headers };
			return (await fetch(`${server.address}/api/usage`, sent)).status;
		}),
	);
	// That is the limit for a minute; the other 80 are refused. The report after them comes
	// without this header, counts for another network and is still taken.
	expect(statuses.filter((status) => status === 204)).toHaveLength(120);
	expect(await send()).toBe(204);
});
