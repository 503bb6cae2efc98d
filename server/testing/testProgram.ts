import { type ChildProcess, execFileSync, spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import pg from "pg";
import { openDatabase } from "../database/database.ts";
import { readSettings } from "../settings.ts";
import { freePort } from "./freePort.ts";
import { copyEmptyDatabase } from "./testDatabase.ts";
import { type Surroundings, startSurroundings } from "./testServer.ts";
import { allFiles, allRows } from "./whatIsKept.ts";

const root = join(import.meta.dirname, "../..");

/** As if the others' patience with a silent server had come to its end. */
async function loseSightOfServers(databaseUrl: string): Promise<void> {
	const client = new pg.Client(databaseUrl);
	await client.connect();
	// One that was killed as soon as it began has left no tables.
	const { rows } = await client.query("select to_regclass('servers') as known");
	if (rows[0].known)
		await client.query(
			`update servers set "heardAt" = "heardAt" - interval '1 minute'`,
		);
	await client.end();
}

/** Builds the server within the project, where it finds its packages. */
export function buildServer(): string {
	const program = join(root, ".cache", `server-${process.pid}`);
	const build = ["vite", "build", "--config", "vite.server.config.ts"];
	const silent = ["--logLevel", "error", "--outDir", program];
	execFileSync("npx", [...build, ...silent], { cwd: root, stdio: "inherit" });
	return program;
}

/** The built server as a program of its own, which can be killed and started again. */
export async function openTestProgram(
	program: string,
	around: Surroundings | Awaited<ReturnType<typeof startSurroundings>>,
) {
	const { databaseUrl, bucket, stop } =
		typeof around === "string" ? await startSurroundings(around) : around;
	const folder = await mkdtemp(join(tmpdir(), "klipora-server-"));
	if (!databaseUrl) await copyEmptyDatabase(join(folder, "database"));
	const port = await freePort();
	let server: ChildProcess;
	const end = async (signal: NodeJS.Signals) => {
		const hasEnded = once(server, "exit");
		if (server.kill(signal)) await hasEnded;
		if (databaseUrl) await loseSightOfServers(databaseUrl);
	};
	return {
		folder,
		databaseUrl,
		port,
		address: `http://localhost:${port}`,
		start(more: NodeJS.ProcessEnv = {}): void {
			server = spawn(process.execPath, [join(program, "main.js")], {
				env: {
					...process.env,
					PORT: String(port),
					DATA_FOLDER: folder,
					DATABASE_URL: databaseUrl,
					S3_URL: bucket?.address,
					AWS_ACCESS_KEY_ID: bucket?.accessKeyId,
					AWS_SECRET_ACCESS_KEY: bucket?.secretAccessKey,
					AWS_REGION: bucket?.region,
					...more,
				},
				stdio: ["ignore", "ignore", "inherit"],
			});
		},
		end,
		kill: () => end("SIGKILL"),
		allFiles: () => allFiles(bucket ?? join(folder, "files")),
		/** While it does not run. */
		async allRows(): Promise<string[]> {
			const { database, close } = await openDatabase({
				...readSettings({ DATA_FOLDER: folder }),
				databaseUrl,
			});
			return allRows(database).finally(close);
		},
		async remove(): Promise<void> {
			await rm(folder, { recursive: true, force: true, maxRetries: 5 });
			await stop();
		},
	};
}
