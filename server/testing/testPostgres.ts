/*
 * Runs PostgreSQL from a copied data folder, reachable only through a socket in a temporary
 * folder. Making a cluster is left to keep, under a name with the version, and each server gets a
 * copy of the result. Callers may alternate end and begin on the same data, but stop needs a
 * running server, as pg_ctl fails without one.
 */
import { type ChildProcess, execFileSync, spawn } from "node:child_process";
import { once } from "node:events";
import { globSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import pg from "pg";
import { keep } from "./keep.ts";

/** Where Debian's package puts the programs; nothing without it. */
export const postgresPrograms = globSync("/usr/lib/postgresql/*/bin").at(-1);

/** A real PostgreSQL server with an empty database, until `stop`; it may end and begin again before. */
export async function startPostgres() {
	const folder = mkdtempSync(join(tmpdir(), "klipora-postgres-"));
	// It refuses to run as root.
	const isRoot = process.getuid?.() === 0;
	// With "env" the command simply runs as it is, so both cases have a program in front.
	const as = isRoot ? ["runuser", "-u", "postgres", "--"] : ["env"];
	// The folder belongs to root and is closed to others, so the postgres user couldn't write
	// there.
	if (isRoot) execFileSync("chown", ["postgres", folder]);
	const command = (name: string, ...args: string[]) =>
		[...as, join(postgresPrograms as string, name), ...args] as [
			string,
			...string[],
		];
	const run = ([program, ...args]: [string, ...string[]]) =>
		execFileSync(program, args, { stdio: "ignore" });
	const data = join(folder, "data");
	const version = postgresPrograms?.split("/").at(-2);
	const kept = await keep(`postgres-${version}`, [], async (empty) => {
		run(command("initdb", "-D", data, "-U", "klipora", "--auth", "trust"));
		run(["cp", "-a", data, empty]);
		// If data still existed, the copy below would land inside it instead of becoming it.
		rmSync(data, { recursive: true });
	});
	run(["cp", "-a", kept, data]);
	// Without network addresses servers can't clash over a port. Without fsync writes are faster,
	// and killing the process still loses nothing, only a crash of the whole machine could.
	const [program, ...args] = command(
		...(["postgres", "-D", data, "-k", folder] as const),
		...["-c", "listen_addresses=", "-c", "fsync=off"],
	);
	const url = `postgres://klipora@/postgres?host=${encodeURIComponent(folder)}`;
	let server: ChildProcess;
	async function begin(): Promise<void> {
		server = spawn(program, args, { stdio: "ignore" });
		// Asks every 100 ms until a connection succeeds, each time with a new client, since one of
		// pg can't connect twice.
		for (;;) {
			const client = new pg.Client(url);
			const isReady = await client.connect().then(
				() => true,
				() => false,
			);
			await client.end().catch(() => {});
			if (isReady) break;
			await wait(100);
		}
	}
	async function end(how: "fast" | "immediate"): Promise<void> {
		run(command("pg_ctl", "stop", "-D", data, "-m", how));
		// Waiting for an exit that has already been noticed would never end.
		if (server.exitCode === null) await once(server, "exit");
	}
	await begin();
	return {
		url,
		begin,
		end: () => end("fast"),
		async stop(): Promise<void> {
			await end("immediate");
			rmSync(folder, { recursive: true });
		},
	};
}
