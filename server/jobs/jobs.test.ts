/*
 * Runs jobs end to end against a test server, once for each of the surroundings, mostly through
 * the calls a phone makes: send a file, create a job, then follow its news to the last entry. One
 * server and the guest ann are shared within a surrounding, and creating a job takes the file away
 * from its path, so the tests that order a job send their file first. The test of how long results
 * are kept works on the database directly, and the last test opens a server of its own that finds
 * no programs.
 */
import { execFileSync } from "node:child_process";
import { randomUUID } from "node:crypto";
import { readFileSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { sql } from "kysely";
import { afterAll, beforeAll, describe, expect, test, vi } from "vitest";
import { type JobNews, jobStatus } from "../../protocol/jobs.ts";
import { film } from "../../test/film.ts";
import { openFileStore } from "../files/openFileStore.ts";
import { PeoplesFiles } from "../files/peoplesFiles.ts";
import { readSettings } from "../settings.ts";
import type { Store } from "../store/store.ts";
import {
	openTestServer,
	surroundings,
	type TestServer,
} from "../testing/testServer.ts";
import {
	createJob,
	idOf,
	newsOf,
	upload,
	type Visitor,
} from "../testing/testVisitor.ts";
import { JobTable } from "./jobTable.ts";

/** What FFmpeg would follow to another film on this machine. */
const lists = {
	playlist: `#EXTM3U
#EXT-X-TARGETDURATION:3
#EXTINF:3,
${film}
#EXT-X-ENDLIST`,
	manifest: `<MPD xmlns="urn:mpeg:dash:schema:mpd:2011" type="static"
mediaPresentationDuration="PT3S" profiles="urn:mpeg:dash:profile:isoff-on-demand:2011">
<Period><AdaptationSet mimeType="video/mp4"><Representation id="1" bandwidth="1000">
<BaseURL>${film}</BaseURL></Representation></AdaptationSet></Period></MPD>`,
};

describe.each(surroundings)("with %s", (around) => {
	let server: TestServer;
	let ann: Visitor;

	beforeAll(async () => {
		server = await openTestServer(around);
		ann = await server.guest();
	});

	afterAll(() => server.close());

	test("a film comes back with twice as many pictures, to its owner alone", async () => {
		await upload(server.address, ann, "remote/a.mp4", readFileSync(film));
		const eve = await server.guest();
		// The path is looked up among the caller's own files, so eve gets 404 and ann's film stays
		// in place for the next order.
		expect((await createJob(eve, "remote/a.mp4")).status).toBe(404);
		const { job_id } = await createJob(ann, "remote/a.mp4");
		// Reading asks for id and owner together, so a job of somebody else looks like one that
		// does not exist.
		expect(await newsOf(eve, job_id)).toEqual([null]);
		// Eve is not the owner and sends no key, so this must change nothing; the status below,
		// done and not cancelled, is the proof.
		await eve("call/job_cancel", { job_id });

		const news = await newsOf(ann, job_id);
		const { status, download_url } = news.at(-1) as JobNews;
		expect(status).toBe(jobStatus.done);
		const result = await fetch(new URL(download_url ?? "", server.address));
		const file = join(tmpdir(), `klipora-${job_id}.mp4`);
		writeFileSync(file, await result.bytes());
		// Counts the packets of the first video stream. Number reads the output as text and passes
		// over the line break at its end.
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
		// The film has left its path by now, but create() finds the id with the same owner and
		// returns before it looks for files.
		expect(again.status).toBe(200);
		expect((await newsOf(ann, job_id)).at(-1)?.status).toBe(jobStatus.done);
	});

	test("a result waits 90 days for a phone that was away, and a week for one that has it", async () => {
		const { database, folder, shared } = server;
		const settings = { ...readSettings({ DATA_FOLDER: folder }), ...shared };
		const files = new PeoplesFiles(database, openFileStore(settings));
		// An empty store will do, because only charge() asks it for prices, and neither tidy() nor
		// read() gets there.
		const table = new JobTable(database, files, {} as Store);
		const owner = await idOf(ann);
		// Puts an ended job straight into the table, makes it old, tidies, and tells whether its
		// owner can still read it.
		const isLeftAfter = async (days: number, isReceived: boolean) => {
			const id = randomUUID();
			await sql`insert into jobs (id, owner, person, route, inputs, status, result)
				values (${id}, ${owner}, '', '/video/interpolate', '{}', 200, ${id})`.execute(
				database,
			);
			if (isReceived) await ann("call/job_received", { job_id: id });
			// This has to follow the receipt, which sets changedAt to now() itself: the other way
			// round, the job would count as new and outlast the 8 days below.
			await sql`update jobs set "changedAt" = now() - ${days} * interval '1 day'
				where id = ${id}`.execute(database);
			await table.tidy();
			return Boolean(await table.read(owner, id));
		};
		// Each limit is tried from both sides: 89 and 91 days around the 90 of a result nobody has
		// fetched, 6 and 8 around the 7 of one that was received.
		expect(await isLeftAfter(89, false)).toBe(true);
		expect(await isLeftAfter(91, false)).toBe(false);
		expect(await isLeftAfter(6, true)).toBe(true);
		expect(await isLeftAfter(8, true)).toBe(false);
		await files.close();
	});

	test("what is no video ends with the reason, and a cancelled job stays so", async () => {
		await upload(server.address, ann, "remote/letter.mp4", "Dear Ann,");
		const { job_id } = await createJob(ann, "remote/letter.mp4");
		// create() does not look into the file, so the order stands and the job ends only when it
		// is worked on.
		expect((await newsOf(ann, job_id)).at(-1)?.status).toBe(jobStatus.badInput);

		await upload(server.address, ann, "remote/b.mp4", readFileSync(film));
		const second = await createJob(ann, "remote/b.mp4");
		// This must arrive before the film is done, since only a job that has not ended can be
		// cancelled. After that, a late finish() finds no row to change, and the status stays.
		await ann("call/job_cancel", { job_id: second.job_id });
		const news = await newsOf(ann, second.job_id);
		expect(news.at(-1)?.status).toBe(jobStatus.cancelled);
	});

	test("the device that has ordered a job cancels it, also when somebody else uses it by now", async () => {
		await upload(server.address, ann, "remote/c.mp4", readFileSync(film));
		const [job_id, cancel_key] = [randomUUID(), randomUUID()];
		const order = {
			route: "/video/interpolate",
			path_in_video: "remote/c.mp4",
		};
		await ann("call/job_create", { job_id, cancel_key, ...order });
		const eve = await server.guest();
		// Eve does not own the job: the cancel_key alone lets her end it, unlike in the first
		// test, where she sent none.
		await eve("call/job_cancel", { job_id, cancel_key });
		const news = await newsOf(ann, job_id);
		expect(news.at(-1)?.status).toBe(jobStatus.cancelled);
	});

	test.each(Object.entries(lists))(
		"a %s that is sent as a film opens no other",
		async (_, list) => {
			await upload(server.address, ann, "remote/list.mp4", list);
			const { job_id } = await createJob(ann, "remote/list.mp4");
			const news = await newsOf(ann, job_id);
			// The film named in the lists does exist, so this end does not come from a path that
			// leads nowhere.
			expect(news.at(-1)?.status).toBe(jobStatus.badInput);
		},
	);

	test("a film that grows on its way takes no more memory than it said", async () => {
		const pieces = ["64x64", "640x480"].map((size) =>
			execFileSync("ffmpeg", [
				...["-v", "error", "-f", "lavfi", "-i", `testsrc=d=1:r=10:s=${size}`],
				...["-f", "mpegts", "pipe:1"],
			]),
		);
		// MPEG-TS may be joined byte after byte, so this is one stream that begins with 4,096
		// pixels a picture and goes on with 307,200, 75 times as many.
		const growing = Buffer.concat(pieces);
		await upload(server.address, ann, "remote/growing.mp4", growing);
		const { job_id } = await createJob(ann, "remote/growing.mp4");
		const news = await newsOf(ann, job_id);
		expect(news.at(-1)?.status).toBe(jobStatus.badInput);
	});

	test("an order that is sent again and again is one job, and no two jobs share a file", async () => {
		await upload(server.address, ann, "remote/d.mp4", readFileSync(film));
		// The copy is made before the orders, because the one that wins takes remote/d.mp4 away.
		await ann("call/s3_copy", { from: "remote/d.mp4", to: "remote/e.mp4" });
		const ids = [randomUUID(), randomUUID()];
		// All six orders are under way at once, but create() locks the account's row, so they are
		// handled one after another. The first id to get there takes the film and its two repeats
		// find the job known: three times 200. The other id finds no film: three times 404.
		// Sorting makes it unimportant which id wins.
		const orders = ids.flatMap((id) =>
			[1, 2, 3].map(
				async () => (await createJob(ann, "remote/d.mp4", id)).status,
			),
		);
		// One of them has taken the film.
		expect((await Promise.all(orders)).sort()).toEqual([
			...[200, 200, 200],
			...[404, 404, 404],
		]);
		const copy = await createJob(ann, "remote/e.mp4");
		const ends = [...ids, copy.job_id].map(
			async (id) => (await newsOf(ann, id)).at(-1)?.status,
		);
		// The id that lost has no job and so no status; sort() puts undefined last. Both others
		// are done, although a job's files are discarded when it ends: the copy did not depend on
		// those of the first job.
		expect((await Promise.all(ends)).sort()).toEqual([
			jobStatus.done,
			jobStatus.done,
			undefined,
		]);
	});

	test("work that takes too long ends, and is not begun anew", async () => {
		await upload(server.address, ann, "remote/c.mp4", readFileSync(film));
		// Every time limit that is set from here on has already run out. That reaches the work
		// because the server runs in the process of the test.
		const limit = vi
			.spyOn(AbortSignal, "timeout")
			.mockReturnValue(AbortSignal.abort());
		const { job_id } = await createJob(ann, "remote/c.mp4");
		const news = await newsOf(ann, job_id);
		// Restored only after the job has ended, as the limit is set while it is worked on; left
		// in place, it would cut short whatever sets a limit later.
		limit.mockRestore();
		expect(news.at(-1)?.status).toBe(jobStatus.tookTooLong);
	});
});

test("what a server lacks the programs for is neither offered nor taken", async () => {
	// The programs are looked for once, while the server opens, so the old PATH can come back
	// right after that without changing what is offered.
	vi.stubEnv("PATH", "/nowhere");
	const server = await openTestServer();
	vi.unstubAllEnvs();
	const ann = server.visitor();
	const config = await (await ann("remote-config")).json();
	expect(config).toMatchObject({ offered_jobs: "" });
	await ann("auth/sign-in/anonymous", {});
	await upload(server.address, ann, "remote/a.mp4", readFileSync(film));
	// The order is refused before the job table sees it, because no living server offers the
	// route.
	expect((await createJob(ann, "remote/a.mp4")).status).toBe(503);
	await server.close();
});
