import { execFileSync } from "node:child_process";
import { readFileSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { type JobNews, jobStatus } from "../../protocol/jobs.ts";
import {
	databaseKinds,
	openTestServer,
	type TestServer,
} from "../testServer.ts";
import { createJob, upload, type Visitor } from "../testVisitor.ts";

const film = join(
	import.meta.dirname,
	"../../src/editor/video/fixtures/threeColours.mp4",
);

describe.each(databaseKinds)("with the %s database", (kind) => {
	let server: TestServer;
	let ann: Visitor;

	beforeAll(async () => {
		server = await openTestServer(kind);
		ann = await guest();
	});

	afterAll(() => server.close());

	async function guest(): Promise<Visitor> {
		const visitor = server.visitor();
		await visitor("auth/sign-in/anonymous", {});
		return visitor;
	}

	/** All that is told of a job until it has ended. */
	async function newsOf(visitor: Visitor, id: string): Promise<JobNews[]> {
		const text = await (await visitor(`jobs/${id}`)).text();
		return [...text.matchAll(/^data: (.*)$/gm)].map(([, news = ""]) =>
			JSON.parse(news),
		);
	}

	test("a film comes back with twice as many pictures, to its owner alone", async () => {
		expect(
			await upload(server.address, ann, "remote/a.mp4", readFileSync(film)),
		).toBe(204);
		const eve = await guest();
		expect((await createJob(eve, "remote/a.mp4")).status).toBe(404);
		const { job_id } = await (await createJob(ann, "remote/a.mp4")).json();
		expect(await newsOf(eve, job_id)).toEqual([null]);
		await eve("call/job_cancel", { job_id });

		const news = await newsOf(ann, job_id);
		const { status, download_url } = news.at(-1) as JobNews;
		expect(status).toBe(jobStatus.done);
		const result = await fetch(server.address + download_url);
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

		// An address serves its own file only, and nobody writes with it.
		const address = `${server.address}${download_url}`;
		expect((await fetch(address, { method: "PUT", body: "x" })).status).toBe(
			403,
		);
		const other = address.replace("result.mp4", "input");
		expect((await fetch(other)).status).toBe(403);
	});

	test("what is no video ends with the reason, and a cancelled job stays so", async () => {
		await upload(server.address, ann, "remote/letter.mp4", "Dear Ann,");
		const { job_id } = await (await createJob(ann, "remote/letter.mp4")).json();
		expect((await newsOf(ann, job_id)).at(-1)?.status).toBe(jobStatus.badInput);

		await upload(server.address, ann, "remote/b.mp4", readFileSync(film));
		const second = await (await createJob(ann, "remote/b.mp4")).json();
		await ann("call/job_cancel", second);
		const news = await newsOf(ann, second.job_id);
		expect(news.at(-1)?.status).toBe(jobStatus.cancelled);
	});

	test.each([
		["s3_upload_url", { paths: ["remote/a.mp4"] }],
		[
			"job_create",
			{ route: "/video/interpolate", path_in_video: "remote/a.mp4" },
		],
		["job_cancel", { job_id: "4b3e9a7c-5d9e-4f4b-8a34-1c8f1f3a2b10" }],
	])(
		"%s answers nobody who is not signed in, and no odd data",
		async (name, data) => {
			const status = async (visitor: Visitor, sent: object) =>
				(await visitor(`call/${name}`, sent)).status;
			expect(await status(server.visitor(), data)).toBe(401);
			expect(await status(ann, { ...data, more: 1 })).toBe(422);
			const escaping = Object.fromEntries(
				Object.keys(data).map((key) => [key, ["../eve/a.mp4"]]),
			);
			expect(await status(ann, escaping)).toBe(422);
		},
	);
});
