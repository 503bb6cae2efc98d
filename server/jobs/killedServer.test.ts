import { type ChildProcess, execFileSync, spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtemp, readdir, readFile, rm } from "node:fs/promises";
import { type AddressInfo, createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { afterAll, beforeAll, expect, test } from "vitest";
import { type JobNews, jobStatus } from "../../protocol/jobs.ts";
import { copyEmptyDatabase } from "../testDatabase.ts";
import { createJob, upload, visitorOf } from "../testVisitor.ts";

const root = join(import.meta.dirname, "../..");
const film = join(root, "src/editor/video/fixtures/threeColours.mp4");
/** KILLS=50 for a longer trial. */
const kills = Number(process.env.KILLS ?? 3);

let folder: string;
let program: string;
let port: number;
let server: ChildProcess;

beforeAll(async () => {
	folder = await mkdtemp(join(tmpdir(), "klipora-server-"));
	await copyEmptyDatabase(join(folder, "database"));
	// Within the project, where it finds its packages.
	program = join(root, ".cache", `server-${process.pid}`);
	const build = ["vite", "build", "--config", "vite.server.config.ts"];
	const silent = ["--logLevel", "error", "--outDir", program];
	execFileSync("npx", [...build, ...silent], { cwd: root, stdio: "inherit" });
	const free = createServer().listen(0, "127.0.0.1");
	await once(free, "listening");
	port = (free.address() as AddressInfo).port;
	free.close();
	start();
});

afterAll(async () => {
	server.kill("SIGKILL");
	await rm(program, { recursive: true, force: true });
	await rm(folder, { recursive: true, force: true });
});

function start(): void {
	server = spawn(process.execPath, [join(program, "main.js")], {
		env: { ...process.env, PORT: String(port), DATA_FOLDER: folder },
		stdio: ["ignore", "ignore", "inherit"],
	});
}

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
	const address = `http://localhost:${port}`;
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
		server.kill("SIGKILL");
		await once(server, "exit");
		start();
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
