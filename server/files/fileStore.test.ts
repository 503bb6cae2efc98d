import { mkdtemp, readFile, rm, statfs, writeFile } from "node:fs/promises";
import { createServer, request } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { partSize } from "../../protocol/uploads.ts";
import { hasObjectStore, startBucket } from "../testing/testBucket.ts";
import { allFiles } from "../testing/whatIsKept.ts";
import type { FileStore } from "./fileStore.ts";
import { FolderStore } from "./folderStore.ts";
import { type Bucket, S3Store } from "./s3Store.ts";

const kinds = hasObjectStore ? ["folder", "S3 store"] : ["folder"];

describe.each(kinds)("in a %s", (kind) => {
	let folder: string;
	let files: FileStore;
	/** Before the addresses that it gives. */
	let origin = "";
	let close: () => unknown;
	let bucket: Bucket | undefined;

	beforeAll(async () => {
		folder = await mkdtemp(join(tmpdir(), "klipora-files-"));
		if (kind === "S3 store") {
			const started = await startBucket();
			bucket = started;
			files = new S3Store(bucket);
			close = started.stop;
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

	const isThere = async (key: string) =>
		(await fetch(origin + (await files.addressOf(key)))).ok;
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
		expect(await isThere(key)).toBe(false);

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
			headers: { range: `bytes=${partSize - 8}-${partSize + 8}` },
		});
		expect(await fetched.bytes()).toEqual(
			film.slice(partSize - 8, partSize + 9),
		);

		// An address serves its own file only, and nobody writes with it.
		expect(await send(address, "x")).toBe(403);
		const other = address.replace("more.mp4", "less.mp4");
		expect((await fetch(origin + other)).status).toBe(403);
	});

	test("what is whole stays as it is, whatever was begun while it became so", async () => {
		for (let round = 0; round < 10; round++) {
			const key = `files/round-${round}`;
			// Asked for twice at once, it may arrive in two places.
			const ask = () => files.missingParts(key, 4);
			const [{ 1: part }, { 1: other }] = await Promise.all([ask(), ask()]);
			expect(await send(part, "film")).toBeLessThan(300);
			expect(await send(other, "evil")).toBeLessThan(300);
			const late: (() => Promise<unknown>)[] = [];
			const beginLate = () => {
				const slow = request(origin + part, {
					method: "PUT",
					headers: { "content-length": 4 },
				});
				const answered = new Promise((end) =>
					slow.on("response", end).on("error", end),
				);
				slow.write("ev");
				late.push(() => {
					slow.end("il");
					return answered;
				});
			};
			// The store of these tests takes its time for what comes slowly.
			const isQuick = kind === "folder";
			let isWhole = false;
			const asked: Promise<Record<number, string>>[] = [];
			const joined = Promise.all([
				files.joinParts(key, 4),
				files.joinParts(key, 4),
			]).finally(() => {
				isWhole = true;
			});
			while (!isWhole && late.length < 40) {
				if (isQuick) beginLate();
				if (asked.length < 4) asked.push(ask());
				await new Promise((next) => setTimeout(next, round % 3));
			}
			expect(await joined).toEqual([true, true]);
			const address = origin + (await files.addressOf(key));
			const read = async () => (await fetch(address)).text();
			const finished = await read();
			await Promise.all(late.map((end) => end()));
			for (const { 1: address } of await Promise.all(asked))
				if (address) await send(address, "more");
			expect(await files.joinParts(key, 4)).toBe(true);
			expect(await read()).toBe(finished);
			if (!isQuick) break;
		}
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
				openIn: () => files.openIn(folder, key),
				keep: () => files.keep(own, key),
				delete: () => files.delete(key),
			};
			for (const [name, trial] of Object.entries(trials))
				await expect(trial(), `${name} ${key}`).rejects.toThrow("Refused key");
		}
		expect(await readFile(own, "utf8")).toBe("own");
	});

	test("pages can send files there, unless its rules forbid it", async () => {
		if (!bucket) return;
		const page = "https://example.com";
		const before = await allFiles(bucket);
		// Several servers may share a bucket.
		const checks = Array.from({ length: 5 }, () => files.checkPages?.(page));
		await expect(Promise.all(checks)).resolves.toBeDefined();
		expect(await allFiles(bucket)).toEqual(before);
		const faults = {
			"CORS rules of what S3_URL names don't let pages of https://example.com PUT":
				() => [200, "https://other.com"],
			"CORS rules of what S3_URL names don't let pages of https://example.com GET":
				(method) => [200, method === "GET" ? "" : page],
			"PUT files. It answered 403": (method) => [
				method === "PUT" ? 403 : 200,
				page,
			],
		} satisfies Record<string, (method?: string) => [number, string]>;
		let [answer] = Object.values(faults);
		const strict = createServer(({ method }, response) => {
			const [status, allowed] = answer?.(method) ?? [];
			response.setHeader("access-control-allow-origin", allowed ?? "");
			response.writeHead(status ?? 500).end();
		}).listen(0, "127.0.0.1");
		await new Promise((listening) => strict.once("listening", listening));
		const { port } = strict.address() as AddressInfo;
		const address = `http://127.0.0.1:${port}/files`;
		const closed = new S3Store({ ...bucket, address });
		for (const [said, fault] of Object.entries(faults)) {
			answer = fault;
			await expect(closed.checkPages(page)).rejects.toThrow(said);
		}
		strict.close();
	});

	test("it can be used, unless its address lacks the bucket's name", async () => {
		await expect(files.check()).resolves.toBeUndefined();
		if (!bucket) return;
		const address = new URL(bucket.address).origin;
		const nowhere = new S3Store({ ...bucket, address });
		await expect(nowhere.check()).rejects.toThrow("no bucket");
	});

	test("nobody sends more than was agreed, nor anything once it is whole or deleted", async () => {
		const [film, letter] = ["files/film", "files/letter"];
		const { 1: part } = await files.missingParts(film, 4);
		expect(await send(part, "films")).toBeGreaterThanOrEqual(400);
		expect(await files.joinParts(film, 4)).toBe(false);
		expect(await send(part, "film")).toBeLessThan(300);
		expect(await files.joinParts(film, 4)).toBe(true);
		// Other S3 stores refuse this, too; the one in these tests does not.
		if (kind === "folder") expect(await send(part, "evil")).toBe(404);
		const address = origin + (await files.addressOf(film));
		expect(await (await fetch(address)).text()).toBe("film");
		if (kind === "folder") {
			const late = "files/late";
			const { 1: part } = await files.missingParts(late, 4);
			const slow = request(origin + part, {
				method: "PUT",
				headers: { "content-length": 4 },
			});
			const answered = new Promise((end) =>
				slow.on("response", end).on("error", end),
			);
			slow.write("e");
			const arriving = join(folder, "files/arriving", late, "whole");
			await expect.poll(() => readFile(arriving, "utf8")).toBe("e");
			expect(await send(part, "film")).toBe(204);
			expect(await files.joinParts(late, 4)).toBe(true);
			slow.end("vil");
			await answered;
			expect(await readFile(join(folder, "files", late), "utf8")).toBe("film");
		}

		const { 1: late } = await files.missingParts(letter, 6);
		await files.delete(letter);
		expect(await send(late, "letter")).toBeGreaterThanOrEqual(400);
		await files.delete(film);
		expect(await isThere(film)).toBe(false);
		await files.delete(film);
	});
});

test("a disk that is nearly full takes nothing more", async () => {
	const folder = await mkdtemp(join(tmpdir(), "klipora-files-"));
	const { bavail, bsize } = await statfs(folder);
	const spare = bavail * bsize - 2 ** 30;
	const files = new FolderStore(folder, "secret", spare);
	await files.missingParts("a", 1000);
	await expect(files.missingParts("b", 2 ** 31)).rejects.toThrow("full");
	await rm(folder, { recursive: true });
});

test("a store that is too busy to answer is asked again", async () => {
	let asked = 0;
	const store = createServer((_request, response) => {
		response.statusCode = ++asked < 3 ? 503 : 200;
		response.end();
	}).listen(0, "127.0.0.1");
	await new Promise((listening) => store.once("listening", listening));
	const { port } = store.address() as AddressInfo;
	const keys = { accessKeyId: "ann", secretAccessKey: "secret" };
	const address = `http://127.0.0.1:${port}/files`;
	const files = new S3Store({ ...keys, address, region: "us-east-1" });
	await files.delete("a.mp4");
	expect(asked).toBe(4);
	store.close();
});
