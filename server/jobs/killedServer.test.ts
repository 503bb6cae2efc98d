import { readdir, readFile } from "node:fs/promises";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { afterAll, beforeAll, expect, test } from "vitest";
import { type JobNews, jobStatus } from "../../protocol/jobs.ts";
import { buildTestProgram } from "../testProgram.ts";
import { createJob, upload, visitorOf } from "../testVisitor.ts";

const film = join(
	import.meta.dirname,
	"../../src/editor/video/fixtures/threeColours.mp4",
);
/** KILLS=50 for a longer trial. */
const kills = Number(process.env.KILLS ?? 3);

let server: Awaited<ReturnType<typeof buildTestProgram>>;

beforeAll(async () => {
	server = await buildTestProgram();
	server.start();
});

afterAll(async () => {
	await server.kill();
	await server.remove();
});

/** Until the server is back. */
async function again<T>(ask: () => Promise<T>): Promise<T> {
	for (;;) {
		try {
			return await ask();
		} catch {
			await wait(200);
		}
	}
}

test("a server that is killed again and again ends every job, and keeps every account", async () => {
	const { address, folder } = server;
	const ann = visitorOf(address);
	await again(() => ann("auth/sign-in/anonymous", {}));
	const user = async () =>
		(await (await again(() => ann("auth/get-session"))).json()).user.id;
	const id = await user();
	const content = await readFile(film);
	const jobs: string[] = [];
	for (let killed = 0; killed < kills; killed++) {
		const path = `remote/${killed}.mp4`;
		await again(() => upload(address, ann, path, content));
		jobs.push((await (await createJob(ann, path)).json()).job_id);
		await wait(Math.random() * 4000);
		await server.kill();
		server.start();
	}
	for (const job of jobs) {
		const news = await again(async () => {
			const told = await (await ann(`jobs/${job}`)).text();
			return JSON.parse(
				told.trim().split("\n\n").at(-1)?.slice(6) ?? "",
			) as JobNews;
		});
		expect(news.status).toBe(jobStatus.done);
		expect((await fetch(address + news.download_url)).status).toBe(200);
	}
	expect(await user()).toBe(id);
	expect(await readdir(join(folder, "files/jobs"))).toHaveLength(kills);
});
