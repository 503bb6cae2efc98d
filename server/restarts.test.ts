/*
 * Runs two built servers behind a proxy and has at least twenty phones order a film while the
 * database, the bucket and one server go away beneath them. `haveFilmMade` is one phone from
 * signing in to its remaining credit, and `again` carries it over the outages. `isAJob` looks into
 * the database, so that each outage strikes while work is under way. In the end the credits show
 * whether the phones have paid alike.
 */
import { execFileSync } from "node:child_process";
import { rm } from "node:fs/promises";
import { setTimeout as wait } from "node:timers/promises";
import pg from "pg";
import { afterAll, beforeAll, expect, test } from "vitest";
import { jobStatus } from "../protocol/jobs.ts";
import { freePort } from "./testing/freePort.ts";
import { buildServer, openTestProgram } from "./testing/testProgram.ts";
import { hasProxy, startProxy } from "./testing/testProxy.ts";
import { startSurroundings, surroundings } from "./testing/testServer.ts";
import {
	createJob,
	idOf,
	newsOf,
	readDocument,
	upload,
	type Visitor,
	visitorOf,
} from "./testing/testVisitor.ts";

/**
 * Without these the test is skipped, and both hooks return early, as the variables below stay
 * unset.
 */
const isEverythingHere = hasProxy && surroundings.length > 1;
/** Of each phone. */
const credits = 1000;

/** Smaller than any that people have: nobody waits for the work itself. */
const film = Uint8Array.from(
	execFileSync("ffmpeg", [
		..."-v error -f lavfi -i testsrc2=s=64x64:r=10:d=0.5".split(" "),
		..."-f mp4 -movflags frag_keyframe+empty_moov -".split(" "),
	]),
);

/**
 * What an asynchronous function gives once it is awaited.
 */
type Started<Start extends (...given: never[]) => unknown> = Awaited<
	ReturnType<Start>
>;
let program: string;
let around: Started<typeof startSurroundings>;
let servers: Started<typeof openTestProgram>[];
let proxy: Started<typeof startProxy>;
let address: string;
let database: pg.Pool;

beforeAll(async () => {
	if (!isEverythingHere) return;
	program = buildServer();
	around = await startSurroundings("PostgreSQL and S3");
	// They begin without their database.
	await around.postgres?.end();
	servers = await Promise.all(
		[1, 2].map(() => openTestProgram(program, around)),
	);
	const port = await freePort();
	address = `http://localhost:${port}`;
	// Both get the first server's data folder, so they share one; the second's own is only removed
	// at the end.
	for (const server of servers)
		server.start({
			PUBLIC_URL: address,
			DATA_FOLDER: servers[0]?.folder,
			FREE_CREDITS: String(credits),
		});
	// Any answer will do, even an error status: `fetch` fails only while nobody listens. The proxy
	// starts after both do.
	const listen = servers.map((server) => again(() => fetch(server.address)));
	await Promise.all(listen);
	proxy = await startProxy(
		port,
		servers.map((server) => server.port),
	);
	database = new pg.Pool({ connectionString: around.databaseUrl });
	// A pool emits this when an idle connection breaks, and Node would end the process if nobody
	// listened.
	database.on("error", () => {});
});

afterAll(async () => {
	if (!isEverythingHere) return;
	await database.end();
	await Promise.all(servers.map((server) => server.kill()));
	await proxy.stop();
	await Promise.all(
		servers.map(({ folder }) => rm(folder, { recursive: true })),
	);
	await around.stop();
	await rm(program, { recursive: true });
});

/** Asks again as the app does: when nobody answers, or only the proxy, or a server that can't work now. */
async function again<Answer>(ask: () => Promise<Answer | undefined>) {
	// Has no limit of its own; only the test's timeout ends it. Undefined means "not yet", so
	// whoever asks must give something else once it has worked.
	for (;;) {
		const answer = await ask().catch((error) => {
			// What `fetch` says of connections that break.
			if (error instanceof TypeError) return undefined;
			throw error;
		});
		if (answer !== undefined) return answer;
		await wait(200);
	}
}

function patient(visitor: Visitor): Visitor {
	return (path, data) =>
		again(async () => {
			const answer = await visitor(path, data);
			// A 503 in JSON is handed on as an answer; one without it is asked again.
			const isJson = answer.headers.get("content-type")?.includes("json");
			if (![502, 503, 504].includes(answer.status) || isJson) return answer;
		});
}

/** Somebody new has the server work on a film, and waits for it. */
async function haveFilmMade() {
	const visitor = patient(visitorOf(address));
	const guest = await visitor("auth/sign-in/anonymous", {});
	expect(guest.status).toBe(200);
	const gift = `insert into "creditLines" (owner, kind, amount, reason, request)
		values ($1, 'gift', ${credits}, 'earlier', '')`;
	const owner = await idOf(visitor);
	// Errors of the database are no `TypeError`, and `again` would throw them on; here they become
	// "not yet".
	await again(() => database.query(gift, [owner]).catch(() => undefined));
	const path = "remote/film.mp4";
	const send = () => upload(address, visitor, path, film);
	// Gives true so that the loop ends, whatever the upload itself resolves to.
	await again(() => send().then(() => true));
	const { job_id, status } = await createJob(visitor, path);
	expect(status).toBe(200);
	const end = await again(async () => {
		const news = await newsOf(visitor, job_id);
		// A job that ends with a higher status stops the wait too, and then fails the expectation
		// below instead of being asked for without end.
		return news.find((job) => job && job.status >= jobStatus.done);
	});
	expect(end?.status).toBe(jobStatus.done);
	const result = await fetch(end?.download_url as string);
	expect(result.status).toBe(200);
	return readDocument(visitor, "userCredit");
}

/**
 * The condition goes into the SQL as it stands: pass only literals of this test.
 */
const isAJob = (is: string) =>
	database.query(`select from jobs where status < 200 and ${is}`).then(
		({ rowCount }) => Boolean(rowCount),
		// Nobody can be asked yet.
		() => false,
	);

test.runIf(isEverythingHere)(
	"whatever begins anew beneath twenty phones, each gets what it has asked for",
	async () => {
		const { postgres, bucket } = around;
		const phones: ReturnType<typeof haveFilmMade>[] = [];
		const come = (many: number) => {
			for (let n = 0; n < many; n++) phones.push(haveFilmMade());
		};
		/** Waits for a job like that; on a busy machine all may be done before anybody looks. */
		const untilAJob = async (is: string) => {
			// After each 100 looks, some two seconds of waiting, another phone comes, so that
			// there is a job to find.
			for (let look = 1; !(await isAJob(is)); look++) {
				await wait(20);
				if (look % 100 === 0) come(1);
			}
		};
		// These five begin while the database is still away.
		come(5);
		await postgres?.begin();
		await untilAJob("server is not null");
		// A server has taken a job by now, so the database goes in the midst of work.
		await postgres?.end();
		await postgres?.begin();

		come(5);
		await untilAJob("server is not null");
		await bucket?.end();
		// Waits until a job that has had a turn is without a server again, before asking for the
		// health.
		await untilAJob("server is null and turn > 0");
		// Asks the server itself, not the proxy, so the 503 is its own.
		const health = await fetch(`${servers[0]?.address}/api/health`);
		expect(health.status).toBe(503);
		await bucket?.begin();

		come(10);
		// Both servers must have taken jobs before the second is killed, and one job must still be
		// unfinished. It isn't started again: the first has to do the rest.
		await untilAJob("(select count(distinct server) from jobs) = 2");
		await servers[1]?.kill();

		const left = (await Promise.all(phones)).map(({ gift }) => gift);
		// Each has paid once.
		expect(left).toEqual(phones.map(() => left[0]));
		// Equal credits alone would also fit phones that paid nothing. Were the price 10, each
		// would have 990, and one charged twice would stand out with 980.
		expect(left[0]).toBeLessThan(credits);
	},
);
