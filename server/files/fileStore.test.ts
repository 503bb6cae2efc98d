import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { partSize } from "../../protocol/uploads.ts";
import { hasObjectStore, startBucket } from "../testing/testBucket.ts";
import type { FileStore } from "./fileStore.ts";
import { FolderStore } from "./folderStore.ts";
import { S3Store } from "./s3Store.ts";

const kinds = hasObjectStore ? ["folder", "S3 store"] : ["folder"];

describe.each(kinds)("in a %s", (kind) => {
	let folder: string;
	let files: FileStore;
	/** Before the addresses that it gives. */
	let origin = "";
	let close: () => unknown;

	beforeAll(async () => {
		folder = await mkdtemp(join(tmpdir(), "klipora-files-"));
		if (kind === "S3 store") {
			const bucket = await startBucket();
			files = new S3Store(bucket);
			close = bucket.stop;
			return;
		}
		const store = new FolderStore(join(folder, "files"), "secret");
		files = store;
		const server = createServer((request, response) =>
			store.answer(request, response),
		).listen(0, "127.0.0.1");
		await new Promise((listening) => server.once("listening", listening));
		origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
		close = () => server.close();
	});

	afterAll(async () => {
		await close();
		await rm(folder, { recursive: true });
	});

	const send = async (address: string | undefined, body: BodyInit) =>
		(await fetch(origin + address, { method: "PUT", body })).status;

	test("a file whose way was cut comes whole, and is sent no part twice", async () => {
		const key = "uploads/ann/remote/a film & more.mp4";
		const film = new Uint8Array(2 * partSize + 1000).map((_, i) => i >> 16);
		const part = (number: number) =>
			film.slice((number - 1) * partSize, number * partSize);
		const missing = await files.missingParts(key, film.length);
		expect(Object.keys(missing)).toEqual(["1", "2", "3"]);
		await send(missing[1], part(1));
		await send(missing[3], part(3));
		expect(await files.joinParts(key, film.length)).toBe(false);
		expect(await files.exists(key)).toBe(false);

		const left = await files.missingParts(key, film.length);
		expect(Object.keys(left)).toEqual(["2"]);
		await send(left[2], part(2));
		expect(await files.joinParts(key, film.length)).toBe(true);
		// Whoever did not hear the answer asks again.
		expect(await files.joinParts(key, film.length)).toBe(true);
		expect(await files.missingParts(key, film.length)).toEqual({});

		const path = await files.openIn(folder, key);
		expect((await readFile(path)).equals(film)).toBe(true);
		const address = await files.addressOf(key);
		const fetched = await fetch(origin + address, {
			headers: { range: "bytes=8388600-8388620" },
		});
		expect(await fetched.bytes()).toEqual(film.slice(8388600, 8388621));

		// An address serves its own file only, and nobody writes with it.
		expect(await send(address, "x")).toBe(403);
		const other = address.replace("more.mp4", "less.mp4");
		expect((await fetch(origin + other)).status).toBe(403);
	});

	test("a key that leads elsewhere is refused, whatever is done with it", async () => {
		const own = join(folder, "own.txt");
		await writeFile(own, "own");
		for (const key of [
			"uploads/eve/../ann/a.mp4",
			"uploads/eve/a\u2028/../../../own.txt",
			"uploads/eve/%2e%2e/a.mp4",
			"/own.txt",
			"..",
		]) {
			const trials = {
				addressOf: () => files.addressOf(key),
				missingParts: () => files.missingParts(key, 5),
				joinParts: () => files.joinParts(key, 5),
				exists: () => files.exists(key),
				openIn: () => files.openIn(folder, key),
				keep: () => files.keep(own, key),
				delete: () => files.delete(key),
				deleteBelow: () => files.deleteBelow(key),
				deleteOld: () => files.deleteBelow(key, 0),
			};
			for (const [name, trial] of Object.entries(trials))
				await expect(trial(), `${name} ${key}`).rejects.toThrow("Refused key");
		}
		expect(await readFile(own, "utf8")).toBe("own");
	});

	test("what lies too long goes, and nothing else", async () => {
		const keep = async (key: string) => {
			const path = join(folder, "made.mp4");
			await writeFile(path, "film");
			await files.keep(path, key);
		};
		await keep("jobs/1/result.mp4");
		await keep("uploads/bob/old");
		// A bucket's clock can't be set, and it tells whole seconds only.
		await wait(2000);
		const between = Date.now();
		await wait(2000);
		await keep("uploads/bob/new");
		await files.deleteBelow("uploads", Date.now() - between);
		expect(await files.exists("uploads/bob/old")).toBe(false);
		expect(await files.exists("uploads/bob/new")).toBe(true);
		await files.deleteBelow("jobs/1");
		expect(await files.exists("jobs/1/result.mp4")).toBe(false);
		await files.delete("jobs/1/result.mp4");
	});
});

test("a store that is too busy to answer is asked again", async () => {
	let asked = 0;
	const store = createServer((_request, response) => {
		response.statusCode = ++asked < 3 ? 503 : 404;
		response.end();
	}).listen(0, "127.0.0.1");
	await new Promise((listening) => store.once("listening", listening));
	const { port } = store.address() as AddressInfo;
	const keys = { accessKeyId: "ann", secretAccessKey: "secret" };
	const address = `http://127.0.0.1:${port}/files`;
	const files = new S3Store({ ...keys, address, region: "us-east-1" });
	expect(await files.exists("a.mp4")).toBe(false);
	expect(asked).toBe(3);
	store.close();
});
