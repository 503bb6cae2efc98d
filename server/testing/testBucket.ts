import { type ChildProcess, spawn } from "node:child_process";
import { once } from "node:events";
import { existsSync } from "node:fs";
import { mkdtemp, rm } from "node:fs/promises";
import { createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { AwsClient } from "aws4fetch";
import type { Bucket } from "../files/s3Store.ts";

/** Whether Debian's object store is here, which speaks S3. */
export const hasObjectStore = existsSync(
	"/usr/lib/python3/dist-packages/swift/common/middleware/s3api",
);

/** The store takes so many in a row. */
const portsNeeded = 4;

async function isFree(port: number): Promise<boolean> {
	const server = createServer();
	const isFree = await new Promise<boolean>((know) => {
		server.once("error", () => know(false));
		server.listen(port, "127.0.0.1", () => know(true));
	});
	if (isFree) await new Promise((closed) => server.close(closed));
	return isFree;
}

/** Each process that tests begins to look elsewhere. */
async function findPort(): Promise<number> {
	for (let place = process.pid; ; place += 997) {
		const port = 20_000 + portsNeeded * (place % 2500);
		const own = Array.from({ length: portsNeeded }, (_, n) => isFree(port + n));
		if ((await Promise.all(own)).every(Boolean)) return port;
	}
}

/** An empty bucket in an object store of its own, until `stop`; it may end and begin again before. */
export async function startBucket(): Promise<
	Bucket & Record<"begin" | "end" | "stop", () => Promise<void>>
> {
	const folder = await mkdtemp(join(tmpdir(), "klipora-bucket-"));
	const port = await findPort();
	const program = join(import.meta.dirname, "testBucket.py");
	const keys = { accessKeyId: "test:tester", secretAccessKey: "testing" };
	const client = new AwsClient({ ...keys, service: "s3", region: "us-east-1" });
	const address = `http://127.0.0.1:${port}/files`;
	let store: ChildProcess;
	async function begin(): Promise<void> {
		store = spawn("/usr/bin/python3", [program, folder, String(port)], {
			detached: true,
			stdio: ["ignore", "ignore", "inherit"],
		});
		const isThere = async () => {
			const bucket = await client.fetch(address, { method: "PUT" });
			// It has it already when it begins again.
			return bucket.ok || bucket.status === 409;
		};
		while (!(await isThere().catch(() => false))) {
			if (store.exitCode !== null)
				throw new Error("The object store has ended");
			await wait(100);
		}
	}
	async function end(): Promise<void> {
		const hasEnded = once(store, "exit");
		process.kill(-(store.pid as number), "SIGKILL");
		await hasEnded;
	}
	await begin();
	return {
		...keys,
		address,
		region: "us-east-1",
		begin,
		end,
		async stop() {
			await end();
			await rm(folder, { recursive: true, force: true, maxRetries: 5 });
		},
	};
}
