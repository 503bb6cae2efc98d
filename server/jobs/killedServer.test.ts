/*
 * Runs the built server as a program of its own and ends it at awkward moments, to show that jobs,
 * files and accounts come through. The helpers repeat a request until a living server answers, so
 * what they send has to bear being sent twice. Within a surrounding the tests share one server and
 * run in order; those that need other settings kill it first and start it with their own.
 */
import { execFileSync } from "node:child_process";
import { randomUUID } from "node:crypto";
import { once } from "node:events";
import { readFile, rm } from "node:fs/promises";
import { type AddressInfo, connect, createServer } from "node:net";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { jobStatus } from "../../protocol/jobs.ts";
import { film } from "../../test/film.ts";
import { startAiService } from "../testing/testAiService.ts";
import { buildServer, openTestProgram } from "../testing/testProgram.ts";
import { surroundings } from "../testing/testServer.ts";
import {
	createJob,
	newsOf,
	upload,
	type Visitor,
	visitorOf,
} from "../testing/testVisitor.ts";

/** KILLS=50 for a longer trial. */
const kills = Number(process.env.KILLS ?? 3);
const phonesAtOnce = 4;

/**
 * What a phone has sent and what must still hold after the kills: the job's end, and the account
 * that its session belongs to.
 */
interface Sent {
	visitor: Visitor;
	id: string;
	job: string;
	/** How it must end. */
	status: number;
}

let program: string;
let server: Awaited<ReturnType<typeof openTestProgram>>;

beforeAll(() => {
	program = buildServer();
});

afterAll(() => rm(program, { recursive: true }));

/** As phones do: until there is an answer of a server that lives. */
async function again<T>(ask: () => Promise<T>): Promise<T> {
	// There is no limit to the tries but the time limit of the test. Anything thrown in ask()
	// counts as no answer yet, also a status that the caller turns into an error.
	for (;;) {
		try {
			return await ask();
		} catch {
			await wait(200);
		}
	}
}

const call = (visitor: Visitor, path: string, data?: object) =>
	again(async () => {
		const response = await visitor(path, data);
		// Answers from 500 on are asked for again. Those of 4xx are handed back like any other, so
		// the caller has to look at them.
		if (response.status >= 500) throw new Error(await response.text());
		return response.json();
	});

const idOf = async (visitor: Visitor): Promise<string> =>
	(await call(visitor, "auth/get-session")).user.id;

/** A new phone with something for the server to do. */
async function send(content: Uint8Array<ArrayBuffer> | string): Promise<Sent> {
	const visitor = visitorOf(server.address);
	await call(visitor, "auth/sign-in/anonymous", {});
	const path = "remote/film.mp4";
	await again(() => upload(server.address, visitor, path, content));
	// Chosen outside again(), so that each try sends the same id. If a killed server had stored
	// the job without answering, a new id would find the film taken and get 404 for ever.
	const job = randomUUID();
	await again(async () => {
		const { status } = await createJob(visitor, path, job);
		if (status !== 200) throw new Error(`The job was answered with ${status}`);
	});
	// Text stands for a broken film here, which decides how the job must end.
	const isFilm = typeof content !== "string";
	const status = isFilm ? jobStatus.done : jobStatus.badInput;
	return { visitor, id: await idOf(visitor), job, status };
}

/** How a job has ended. */
const endOf = ({ visitor, job }: Pick<Sent, "visitor" | "job">) =>
	again(async () => {
		const news = (await newsOf(visitor, job)).at(-1);
		if (!news) throw new Error("There is no such job");
		return news;
	});

/**
 * Two minutes, and one more for each kill: 5 minutes for 3 kills, 52 for 50.
 */
const limit = { timeout: 120_000 + kills * 60_000 };

describe.each(surroundings)("with %s", (around) => {
	beforeAll(async () => {
		server = await openTestProgram(program, around);
		server.start();
	});

	afterAll(async () => {
		await server.kill();
		await server.remove();
	});

	test(
		"a server that is killed again and again ends every job once, and makes no half an account",
		limit,
		async () => {
			const content = await readFile(film);
			const sent: Sent[] = [];
			const members: string[] = [];
			let isOver = false;
			// Each round leaves one job that must fail and one new member. isOver is looked at
			// only between rounds, so a round that has begun is finished and noted.
			const keepSending = async (phone: number) => {
				while (!isOver) {
					sent.push(await send("Dear Ann,"));
					// The first part keeps the phones apart, the second the rounds of one phone,
					// since members grows before its next round: ann0-0 and ann1-0 may be followed
					// by ann0-2.
					const email = `ann${phone}-${members.length}@example.com`;
					const member = { email, name: "Ann", password: "Correct-Horse" };
					const visitor = visitorOf(server.address);
					await call(visitor, "auth/sign-up/email", member);
					members.push(email);
					await wait(300);
				}
			};
			const phones = Array.from({ length: phonesAtOnce }, (_, i) =>
				keepSending(i),
			);
			for (let killed = 0; killed < kills; killed++) {
				// Not awaited yet, so that the kill can hit any step of it. Each round sends one
				// film, so in the end there should be as many files as kills: one result for each.
				const sending = send(content).then((film) => sent.push(film));
				// At any moment, also while it begins.
				await wait(killed && Math.random() * 4000);
				await server.kill();
				server.start();
				await sending;
			}
			isOver = true;
			// Lets the last rounds finish, so that sent and members are complete before they are
			// checked.
			await Promise.all(phones);

			for (const one of sent) {
				const { status, download_url } = await endOf(one);
				expect(status).toBe(one.status);
				// The same id as before shows that the phone's session has outlived the kills.
				expect(await idOf(one.visitor)).toBe(one.id);
				// Only jobs with a result have an address; the letters end without one.
				if (!download_url) continue;
				const result = await fetch(new URL(download_url, server.address));
				expect(result.status).toBe(200);
			}
			for (const email of members) {
				const data = { email, password: "Correct-Horse" };
				const answer = await call(
					visitorOf(server.address),
					"auth/sign-in/email",
					data,
				);
				expect(answer.code).toBe("EMAIL_NOT_VERIFIED");
			}
			// What they would leave that were begun twice.
			await expect.poll(server.allFiles).toHaveLength(kills);
			await server.kill();
			const rows = await server.allRows();
			const jobs = rows.filter((row) => row.startsWith("public.jobs:"));
			// Orders were repeated whenever an answer was lost, and still there is one row for
			// each job sent.
			expect(jobs).toHaveLength(sent.length);
			server.start();
		},
	);

	test.each(["SIGTERM", "SIGKILL"] as const)(
		"%s ends the server's programs, too, and the next one begins the film anew",
		async (signal) => {
			const path = join(server.folder, "long.mp4");
			// Plays the film 100 times in a row without encoding it anew: quick to make, but long
			// to work on, so the signal comes while programs run.
			const loop = ["-stream_loop", "99", "-i", film, "-c", "copy", path];
			execFileSync("ffmpeg", ["-v", "error", "-y", ...loop]);
			const { visitor, job } = await send(await readFile(path));
			// Only command lines that name this server's work folder count, so other programs on
			// the machine do not disturb the test.
			const programs = () =>
				execFileSync("ps", ["-eo", "args"], { encoding: "utf8" })
					.split("\n")
					.filter((line) => line.includes(`${server.folder}/work`));
			const isDrawing = () =>
				programs().some((line) => line.includes("minterpolate"));
			// To list all programs costs a tenth of a second.
			const nowAndThen = { interval: 300 };
			await expect.poll(isDrawing, nowAndThen).toBe(true);
			await server.end(signal);
			// Gives the programs half a second to go; after that none may be left.
			await wait(500);
			expect(programs()).toEqual([]);

			server.start();
			await expect.poll(isDrawing, nowAndThen).toBe(true);
			// Cancelling spares the wait for the long film, and shows that it stops running
			// programs as well.
			await call(visitor, "call/job_cancel", { job_id: job });
			await expect.poll(programs, nowAndThen).toEqual([]);
			expect((await endOf({ visitor, job })).status).toBe(jobStatus.cancelled);
		},
	);

	test("a film that a model is making is waited for by the next server, too", async () => {
		const service = await startAiService();
		const { address, key } = service.settings;
		const start = () => server.start({ AI_URL: address, AI_KEY: key });
		await server.kill();
		start();
		const visitor = visitorOf(server.address);
		await call(visitor, "auth/sign-in/anonymous", {});
		const path_in_video = "remote/film.mp4";
		const content = await readFile(film);
		await again(() => upload(server.address, visitor, path_in_video, content));
		const job = randomUUID();
		await call(visitor, "call/job_create", {
			job_id: job,
			route: "/video/edit",
			prompt: "At night",
			path_in_video,
		});
		// Once the service has been asked how the film stands, the job has begun it there and is
		// waiting, which is the moment for the kill.
		await expect
			.poll(() => service.films.lookedUp, { timeout: 20_000 })
			.toBeGreaterThan(0);
		await server.kill();
		start();
		expect((await endOf({ visitor, job })).status).toBe(jobStatus.done);
		// The second server went on with the film that the first had begun and did not order
		// another.
		expect(service.films.begun).toBe(1);
		await service.stop();
	});

	test.runIf(around === "PostgreSQL and S3")(
		"a server that starts before its database works as soon as that does",
		async () => {
			await server.kill();
			// Passes connections on to the database's Unix socket, so that the test can open and
			// shut the way to it. Without the empty listeners, an error on either socket would be
			// thrown in the test's own process.
			const way = createServer((socket) => {
				const [, folder = ""] = server.databaseUrl?.split("host=") ?? [];
				const database = connect(`${decodeURIComponent(folder)}/.s.PGSQL.5432`);
				socket.on("error", () => {}).pipe(database);
				database.on("error", () => {}).pipe(socket);
			});
			const listen = (port: number) =>
				once(way.listen(port, "127.0.0.1"), "listening");
			// Port 0 gets a free port from the system. It is closed again at once, so the server
			// starts with an address where nobody answers yet, and the same port is opened later.
			await listen(0);
			const { port } = way.address() as AddressInfo;
			way.close();
			server.start({
				DATABASE_URL: `postgres://klipora@127.0.0.1:${port}/postgres`,
			});
			const visitor = visitorOf(server.address);
			// Asks the visitor directly and not through call(), which would repeat a 503 instead
			// of handing it back. again() only bridges the time until the server listens.
			const ask = () => again(() => visitor("auth/sign-in/anonymous", {}));
			expect((await ask()).status).toBe(503);
			await listen(port);
			// The server is not started anew in between: the same process must find its database
			// by itself.
			await expect.poll(async () => (await ask()).status).toBe(200);
			way.close();
		},
	);
});
