import { spawn } from "node:child_process";
import { once } from "node:events";
import { existsSync } from "node:fs";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { AwsClient } from "aws4fetch";
import type { Bucket } from "../files/s3Store.ts";

/** Whether Debian's object store is here, which speaks S3. */
export const hasObjectStore = existsSync(
	"/usr/lib/python3/dist-packages/swift/common/middleware/s3api",
);

/** An empty bucket in an object store of its own, until `stop`. */
export async function startBucket(): Promise<
	Bucket & { stop(): Promise<void> }
> {
	const folder = await mkdtemp(join(tmpdir(), "klipora-bucket-"));
	// It takes three more after this one; each process that tests has its own.
	const port = 20_000 + 4 * (process.pid % 2500);
	const program = join(import.meta.dirname, "testBucket.py");
	const store = spawn("/usr/bin/python3", [program, folder, String(port)], {
		detached: true,
		stdio: ["ignore", "ignore", "inherit"],
	});
	const keys = { accessKeyId: "test:tester", secretAccessKey: "testing" };
	const client = new AwsClient({ ...keys, service: "s3", region: "us-east-1" });
	const address = `http://127.0.0.1:${port}/files`;
	while (!(await client.fetch(address, { method: "PUT" }).catch(() => {}))?.ok)
		await wait(100);
	return {
		...keys,
		address,
		region: "us-east-1",
		async stop() {
			const hasEnded = once(store, "exit");
			process.kill(-(store.pid as number), "SIGKILL");
			await hasEnded;
			await rm(folder, { recursive: true, force: true, maxRetries: 5 });
		},
	};
}
