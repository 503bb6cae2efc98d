import { execFileSync } from "node:child_process";
import { readFileSync } from "node:fs";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { jobStatus, tooManyJobs } from "../../protocol/jobs.ts";
import { film } from "../../test/film.ts";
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

	async function guestWith(content: Uint8Array<ArrayBuffer>): Promise<Visitor> {
		const visitor = server.visitor();
		await visitor("auth/sign-in/anonymous", {});
		await upload(server.address, visitor, "remote/film", content);
		return visitor;
	}

	const statusOf = async (visitor: Visitor, job: string) =>
		(await readDocument(visitor, `jobs/${job}`))?.status ?? 0;

	test("neither long films nor a guest with 200 jobs keep a short film waiting", async () => {
		const short = readFileSync(film);
		const path = join(folder, "long.mp4");
		const loop = ["-stream_loop", "99", "-i", film, "-c", "copy", path];
		execFileSync("ffmpeg", ["-v", "error", ...loop]);
		const long = readFileSync(path);

		const filming = [await guestWith(long), await guestWith(long)];
		const films: [Visitor, string][] = [];
		for (const visitor of filming)
			films.push([visitor, (await createJob(visitor, "remote/film")).job_id]);

		const greedy = await guestWith(short);
		const orders = Array.from({ length: 200 }, async (_, number) => {
			const to = `remote/${number}`;
			await greedy("call/s3_copy", { from: "remote/film", to });
			return createJob(greedy, to);
		});
		const answers = await Promise.all(orders);
		const accepted = answers.filter(({ status }) => status === 200);
		expect(accepted.length).toBeGreaterThan(40);

		const bob = await guestWith(short);
		const { job_id } = await createJob(bob, "remote/film");
		expect((await newsOf(bob, job_id)).at(-1)?.status).toBe(jobStatus.done);
		for (const [visitor, job] of films)
			expect(await statusOf(visitor, job)).toBeLessThan(jobStatus.done);
		const theirs = accepted.map(({ job_id }) => statusOf(greedy, job_id));
		const done = (await Promise.all(theirs)).filter(
			(status) => status === jobStatus.done,
		);
		expect(done.length).toBeLessThan(accepted.length / 2);

		const refused = answers.find(({ status }) => status !== 200);
		expect(refused?.status).toBe(429);
		expect(refused?.code).toBe(tooManyJobs);
	});
});
