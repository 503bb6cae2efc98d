/*
 * Tests how jobs take turns when more are ordered than can be done at once, with a test server in
 * each of the listed surroundings. The first two tests fill the queue with many small jobs, long
 * films or guests of one network, then check that a newcomer's short film is done while much of
 * that load still waits. The last one lets two servers work on the same jobs. Tests in the same
 * surroundings share a server, so the first two cancel their load before they end.
 */
import { execFileSync } from "node:child_process";
import { readFileSync } from "node:fs";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { jobStatus, tooManyJobs } from "../../protocol/jobs.ts";
import { film } from "../../test/film.ts";
import { openTestBackend } from "../testing/testBackend.ts";
import {
	openTestServer,
	surroundings,
	type TestServer,
} from "../testing/testServer.ts";
import {
	createJob,
	newsOf,
	readDocument,
	upload,
	type Visitor,
} from "../testing/testVisitor.ts";

describe.each(surroundings)("with %s", (around) => {
	let server: TestServer;
	let folder: string;

	beforeAll(async () => {
		server = await openTestServer(around);
		folder = await mkdtemp(join(tmpdir(), "klipora-films-"));
	});

	afterAll(async () => {
		await server.close();
		await rm(folder, { recursive: true });
	});

	// Each call makes a new guest and puts the film at the same path, so a job can be ordered from
	// remote/film right away. A network is given where several guests shall come from the same
	// one.
	async function guestWith(
		content: Uint8Array<ArrayBuffer>,
		network?: string,
	): Promise<Visitor> {
		const visitor = await server.guest(network);
		await upload(server.address, visitor, "remote/film", content);
		return visitor;
	}

	// Gives 0 where the document or its status is missing, so that there is a number to compare.
	const statusOf = async (visitor: Visitor, job: string) =>
		(await readDocument(visitor, `jobs/${job}`))?.status ?? 0;

	/** What a test has shown needs no work any more, which would only slow the next one down. */
	const cancel = (visitor: Visitor, jobs: string[]) =>
		Promise.all(jobs.map((job_id) => visitor("call/job_cancel", { job_id })));

	test("neither long films nor a guest with 200 jobs keep a short film waiting", async () => {
		const short = readFileSync(film);
		const path = join(folder, "long.mp4");
		// Looping 99 more times makes the film 100 times as long, and copying its streams saves
		// encoding them.
		const loop = ["-stream_loop", "99", "-i", film, "-c", "copy", path];
		execFileSync("ffmpeg", ["-v", "error", ...loop]);
		const long = readFileSync(path);

		const greedy = await guestWith(short);
		// Each job gets a copy of its own under a numbered path. The orders run at once, so it
		// isn't fixed which are accepted, just that more than 40 are and at least one is refused.
		const orders = Array.from({ length: 200 }, async (_, number) => {
			const to = `remote/${number}`;
			await greedy("call/s3_copy", { from: "remote/film", to });
			return createJob(greedy, to);
		});
		const answers = await Promise.all(orders);
		const accepted = answers.filter(({ status }) => status === 200);
		expect(accepted.length).toBeGreaterThan(40);

		// They take all that others leave of the machine: they come last.
		const filming = [await guestWith(long), await guestWith(long)];
		const films: [Visitor, string][] = [];
		for (const visitor of filming)
			films.push([visitor, (await createJob(visitor, "remote/film")).job_id]);
		const longAtWork = () =>
			server.database
				.selectFrom("jobs")
				.select("id")
				.where("lane", "=", "long")
				.where("server", "is not", null)
				.execute();
		// Both long films must be held by a server before Bob comes; otherwise his film could pass
		// before they take up any room.
		await expect.poll(longAtWork).toHaveLength(films.length);

		const bob = await guestWith(short);
		const { job_id } = await createJob(bob, "remote/film");
		expect((await newsOf(bob, job_id)).at(-1)?.status).toBe(jobStatus.done);
		for (const [visitor, job] of films)
			expect(await statusOf(visitor, job)).toBeLessThan(jobStatus.done);
		const theirs = accepted.map(({ job_id }) => statusOf(greedy, job_id));
		const done = (await Promise.all(theirs)).filter(
			(status) => status === jobStatus.done,
		);
		// If 60 were accepted, at most 29 may be done by now: Bob hasn't waited for the queue
		// before him.
		expect(done.length).toBeLessThan(accepted.length / 2);

		const refused = answers.find(({ status }) => status !== 200);
		expect(refused?.status).toBe(429);
		expect(refused?.code).toBe(tooManyJobs);
		for (const [visitor, job] of films) await cancel(visitor, [job]);
		await cancel(
			greedy,
			accepted.map(({ job_id }) => job_id),
		);
	});

	test("whoever is many guests has one turn", async () => {
		const short = readFileSync(film);
		const many = Array.from({ length: 12 }, async () => {
			// One network for all 12, though they are separate guests; Bob below is given none.
			const visitor = await guestWith(short, "203.0.113.7");
			const { job_id } = await createJob(visitor, "remote/film");
			return { visitor, job_id };
		});
		const theirs = await Promise.all(many);
		const bob = await guestWith(short);
		const { job_id } = await createJob(bob, "remote/film");
		expect((await newsOf(bob, job_id)).at(-1)?.status).toBe(jobStatus.done);
		const ends = await Promise.all(
			theirs.map(({ visitor, job_id }) => statusOf(visitor, job_id)),
		);
		const done = ends.filter((status) => status === jobStatus.done);
		// At most 5 of the 12 may be done, though all of them were ordered before Bob's.
		expect(done.length).toBeLessThan(theirs.length / 2);
		for (const { visitor, job_id } of theirs) await cancel(visitor, [job_id]);
	});

	test.runIf(around === "PostgreSQL and S3")(
		"servers share the work, and none does what another has begun",
		async () => {
			// The second backend gets what the first one shares, so both find the same jobs.
			const other = await openTestBackend(server.address, server.shared);
			// All of them are worked on to the end: small ones do.
			const path = join(folder, "small.mp4");
			const small = ["-i", film, "-vf", "scale=64:36", "-c:a", "copy", path];
			execFileSync("ffmpeg", ["-v", "error", ...small]);
			const ann = await guestWith(readFileSync(path));
			const jobs = Array.from({ length: 12 }, async (_, number) => {
				const to = `remote/${number}`;
				await ann("call/s3_copy", { from: "remote/film", to });
				return (await createJob(ann, to)).job_id;
			});
			const ids = await Promise.all(jobs);
			const theirs = async () => {
				// A row is text with the table's name before its JSON, so it is parsed from the
				// first brace on.
				const rows = (await server.allRows())
					.filter((row) => row.startsWith("public.jobs:"))
					.map((row) => JSON.parse(row.slice(row.indexOf("{"))));
				return rows.filter(({ id }) => ids.includes(id));
			};
			// Rows without a server add nothing, and the set counts a server once, however many
			// jobs it holds.
			const serversAtWork = async () =>
				new Set((await theirs()).flatMap(({ server }) => server ?? [])).size;
			await expect.poll(serversAtWork).toBe(2);
			for (const id of ids)
				expect((await newsOf(ann, id)).at(-1)?.status).toBe(jobStatus.done);
			// Read after all are done: the turn must still be 1, though two servers were looking
			// for work.
			for (const job of await theirs()) expect(job.turn).toBe(1);
			await other.close();
		},
	);
});
