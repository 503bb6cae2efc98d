import { execFileSync } from "node:child_process";
import { readFileSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, describe, expect, test, vi } from "vitest";
import { type JobNews, jobStatus } from "../../protocol/jobs.ts";
import { film } from "../../test/film.ts";
import {
	openTestServer,
	surroundings,
	type TestServer,
} from "../testing/testServer.ts";
import {
	createJob,
	newsOf,
	upload,
	type Visitor,
} from "../testing/testVisitor.ts";

describe.each(surroundings)("with %s", (around) => {
	let server: TestServer;
	let ann: Visitor;

	beforeAll(async () => {
		server = await openTestServer(around);
		ann = await guest();
	});

	afterAll(() => server.close());

	async function guest(): Promise<Visitor> {
		const visitor = server.visitor();
		await visitor("auth/sign-in/anonymous", {});
		return visitor;
	}

	test("a film comes back with twice as many pictures, to its owner alone", async () => {
		await upload(server.address, ann, "remote/a.mp4", readFileSync(film));
		const eve = await guest();
		expect((await createJob(eve, "remote/a.mp4")).status).toBe(404);
		const { job_id } = await createJob(ann, "remote/a.mp4");
		expect(await newsOf(eve, job_id)).toEqual([null]);
		await eve("call/job_cancel", { job_id });

		const news = await newsOf(ann, job_id);
		const { status, download_url } = news.at(-1) as JobNews;
		expect(status).toBe(jobStatus.done);
		const result = await fetch(new URL(download_url ?? "", server.address));
		const file = join(tmpdir(), `klipora-${job_id}.mp4`);
		writeFileSync(file, await result.bytes());
		const countPictures = (path: string) =>
			Number(
				execFileSync("ffprobe", [
					...["-v", "error", "-count_packets", "-select_streams", "v:0"],
					...[
						"-show_entries",
						"stream=nb_read_packets",
						"-of",
						"csv=p=0",
						path,
					],
				]),
			);
		expect(countPictures(file)).toBe(2 * countPictures(film));
		// Who did not hear the first answer gets no second job.
		const again = await createJob(ann, "remote/a.mp4", job_id);
		expect(again.status).toBe(200);
		expect((await newsOf(ann, job_id)).at(-1)?.status).toBe(jobStatus.done);
	});

	test("what is no video ends with the reason, and a cancelled job stays so", async () => {
		await upload(server.address, ann, "remote/letter.mp4", "Dear Ann,");
		const { job_id } = await createJob(ann, "remote/letter.mp4");
		expect((await newsOf(ann, job_id)).at(-1)?.status).toBe(jobStatus.badInput);

		await upload(server.address, ann, "remote/b.mp4", readFileSync(film));
		const second = await createJob(ann, "remote/b.mp4");
		await ann("call/job_cancel", { job_id: second.job_id });
		const news = await newsOf(ann, second.job_id);
		expect(news.at(-1)?.status).toBe(jobStatus.cancelled);
	});

	test("work that takes too long ends, and is not begun anew", async () => {
		await upload(server.address, ann, "remote/c.mp4", readFileSync(film));
		const limit = vi
			.spyOn(AbortSignal, "timeout")
			.mockReturnValue(AbortSignal.abort());
		const { job_id } = await createJob(ann, "remote/c.mp4");
		const news = await newsOf(ann, job_id);
		limit.mockRestore();
		expect(news.at(-1)?.status).toBe(jobStatus.tookTooLong);
	});
});
