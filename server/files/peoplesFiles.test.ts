import { randomUUID } from "node:crypto";
import { sql } from "kysely";
import { afterAll, beforeAll, describe, expect, test, vi } from "vitest";
import type { CallAnswers, CallData, CallName } from "../../protocol/calls.ts";
import {
	accountShare,
	guestsShares,
	largestUpload,
} from "../../protocol/uploads.ts";
import { readSettings } from "../settings.ts";
import { newestMail } from "../testing/newestMail.ts";
import {
	openTestServer,
	surroundings,
	type TestServer,
} from "../testing/testServer.ts";
import {
	createJob,
	idOf,
	signInByMail,
	upload,
	type Visitor,
} from "../testing/testVisitor.ts";
import { FileWaste } from "./fileWaste.ts";
import { openFileStore } from "./openFileStore.ts";
import { ClosedToPagesError, S3Store } from "./s3Store.ts";

describe.each(surroundings)("with %s", (around) => {
	let server: TestServer;
	let ann: Visitor;

	beforeAll(async () => {
		server = await openTestServer(around, { operatorMail: "op@example.com" });
	});

	afterAll(() => server.close());

	async function call<Name extends CallName>(
		visitor: Visitor,
		name: Name,
		data: CallData<Name>,
	): Promise<CallAnswers[Name]> {
		const answer = await visitor(`call/${name}`, data);
		if (answer.ok) return answer.json();
		throw new Error((await answer.json()).code);
	}

	const send = (visitor: Visitor, path: string, text: string, version = "") =>
		upload(server.address, visitor, path, text, version);

	async function read(visitor: Visitor, path: string): Promise<string> {
		const { url } = await call(visitor, "s3_download_url", { path });
		return (await fetch(new URL(url, server.address))).text();
	}

	const pathsIn = async (visitor: Visitor, path: string) =>
		(await call(visitor, "s3_list", { path })).files.map(({ path }) => path);

	test("files are listed, copied, replaced and deleted by their paths", async () => {
		ann = await server.guest();
		await send(ann, "profiles/a.json", "[1]", "first");
		await send(ann, "profiles/more/b.json", "[2]");
		const info = async () =>
			(await call(ann, "s3_metadata", { path: "profiles/a.json" })).file;
		const first = await info();
		expect(first).toMatchObject({ size: 3, version: "first" });
		expect(Math.abs(Date.now() - (first?.modified_at ?? 0))).toBeLessThan(9000);

		await call(ann, "s3_copy_directory", { from: "profiles", to: "kept" });
		await call(ann, "s3_copy", { from: "kept/a.json", to: "kept/c.json" });
		// As long as before, but another.
		await send(ann, "profiles/a.json", "[3]", "second");
		expect(await read(ann, "profiles/a.json")).toBe("[3]");
		expect(await info()).toMatchObject({ size: 3, version: "second" });
		await call(ann, "s3_delete_directory", { path: "profiles" });
		await call(ann, "s3_delete", { path: "kept/a.json" });
		await call(ann, "s3_delete", { path: "kept/none" });
		expect(await info()).toBeNull();
		expect(await pathsIn(ann, "profiles")).toEqual([]);
		expect(await pathsIn(ann, "kept")).toEqual([
			"kept/c.json",
			"kept/more/b.json",
		]);
		expect(await pathsIn(ann, "kep")).toEqual([]);
		// The content stays for the last copy of it.
		await new Promise((done) => setTimeout(done, 500));
		expect(await read(ann, "kept/c.json")).toBe("[1]");
	});

	test("what counts as stored is there, whatever else was begun or deleted while it became whole", async () => {
		const eve = await server.guest();
		const path = "profiles/film";
		const announce = (size: number) =>
			eve("call/s3_upload_url", { path, size });
		const finish = () => eve("call/s3_upload_finish", { path, size: 4 });
		for (let round = 0; round < 6; round++) {
			const { urls } = await (await announce(4)).json();
			for (const part of Object.values(urls as Record<string, string>))
				await fetch(new URL(part, server.address), {
					method: "PUT",
					body: "film",
				});
			const during =
				round % 2
					? [eve("call/s3_delete", { path })]
					: [announce(5).then(() => announce(4))];
			const answers = await Promise.all([finish(), ...during]);
			for (const { status } of answers) expect([200, 409]).toContain(status);
			const { file } = await call(eve, "s3_metadata", { path });
			if (file) expect(await read(eve, path)).toBe("film");
			await send(eve, path, "song");
			expect(await read(eve, path)).toMatch(/film|song/);
			await call(eve, "s3_delete", { path });
		}
		const contentsOfNobody = async () => {
			const rows = (await server.allRows()).join();
			const keys = (await server.allFiles()).map((file) => file.split("/")[1]);
			return keys.filter((key) => !rows.includes(key ?? ""));
		};
		await expect.poll(contentsOfNobody).toEqual([]);
	});

	test("whose browser can't send anything to the store hears that, and not only that it fails", async () => {
		const closed = new ClosedToPagesError("The rules forbid it");
		vi.spyOn(S3Store.prototype, "checkPages").mockRejectedValue(closed);
		const eve = await server.guest();
		const ask = async () =>
			(await eve("call/s3_upload_url", { path: "film", size: 4 })).status;
		expect(await ask()).toBe(200);
		const isFolder = around === "all in itself";
		expect(await ask()).toBe(isFolder ? 200 : 503);
		// Nor can a phone tell why it gets nothing; the operator can.
		const refused = isFolder ? 413 : undefined;
		expect((await eve("call/files_check", { refused })).status).toBe(503);
		const mail = () =>
			newestMail(server.folder, "op@example.com").catch(() => "");
		await expect
			.poll(mail)
			.toContain(isFolder ? "answers 413" : "The rules forbid it");
		vi.restoreAllMocks();
	});

	test("nobody takes more than their share, by announcing or by copying", async () => {
		const eve = await server.guest();
		const ask = (number: number) =>
			eve("call/s3_upload_url", { path: `${number}`, size: largestUpload });
		const all = Array.from({ length: 8 }, (_, number) => ask(number));
		const answers = (await Promise.all(all)).map(({ status }) => status);
		const fitting = Math.floor(accountShare.bytes / largestUpload);
		expect(answers.filter((status) => status === 200)).toHaveLength(fitting);
		expect(new Set(answers)).toEqual(new Set([200, 507]));
		await send(ann, "profiles/a.json", "[1]");
		await expect(send(eve, "small", "a".repeat(1000))).resolves.toBeUndefined();
		for (let doubled = 0; doubled < 20; doubled++) {
			const to = { from: "copies", to: `copies/${doubled}` };
			await eve("call/s3_copy", { from: "small", to: `copies/${doubled}` });
			await eve("call/s3_copy_directory", to);
		}
		expect((await pathsIn(eve, "copies")).length).toBeLessThan(
			accountShare.files,
		);
	});

	test("whoever has their share has no more work done on the same file", async () => {
		const eve = await server.guest();
		await send(eve, "profiles/film", "film");
		const order = async () => (await createJob(eve, "profiles/film")).status;
		const rest = accountShare.bytes - 2 * largestUpload - "film".length;
		for (const [path, size] of [largestUpload, largestUpload, rest].entries())
			await call(eve, "s3_upload_url", { path: `${path}`, size });
		expect(await order()).toBe(507);
		await call(eve, "s3_delete", { path: "0" });
		expect(await order()).toBe(200);
	});

	test("who is many guests has no more than a few, and locks nobody out by what they only announce", async () => {
		const large = { path: "a", size: largestUpload };
		const announce = async (visitor: Visitor) =>
			(await visitor("call/s3_upload_url", large)).status;
		const fitting = Math.floor(
			(guestsShares * accountShare.bytes) / largestUpload,
		);
		const crowd = Array.from({ length: fitting + 3 }, async (_, i) => {
			const guest = await server.guest(`2001:db8:0:7::${i}`);
			expect(await announce(guest)).toBe(200);
			return idOf(guest);
		});
		const guests = await Promise.all(crowd);
		const late = await server.guest("2001:db8:0:7::b");
		const small = { path: "b", size: 4 };
		expect((await late("call/s3_upload_url", small)).status).toBe(200);

		// All of it comes after all: what has no room comes no further.
		const store = openFileStore({
			...readSettings({ DATA_FOLDER: server.folder }),
			...server.shared,
		});
		vi.spyOn(store, "arrivedBytes").mockResolvedValue(largestUpload);
		const onTheirWay = async () => {
			const { rows } = await sql`select from files
				where not "isWhole" and owner = any(${guests})`.execute(
				server.database,
			);
			return rows.length;
		};
		const waste = new FileWaste(server.database, store);
		await expect.poll(onTheirWay).toBe(fitting);
		await waste.close();

		await sql`update files set "isWhole" = true
			where owner = any(${guests})`.execute(server.database);
		expect(await announce(late)).toBe(507);
		expect(await announce(await server.guest())).toBe(200);
		const member = server.visitor("2001:db8:0:7::a");
		await signInByMail(server, member, "bob@example.com");
		expect(await announce(member)).toBe(200);
	});

	test("a guest's files come along into an account, which keeps its own", async () => {
		const old = await server.member("ann");
		await send(old, "profiles/a.json", "account's");
		const phone = await server.guest();
		await send(phone, "profiles/a.json", "guest's");
		await send(phone, "profiles/b.json", "guest's");
		await signInByMail(server, phone, "ann@example.com");
		expect(await read(phone, "profiles/a.json")).toBe("account's");
		expect(await read(old, "profiles/b.json")).toBe("guest's");
	});

	test("an account has no more than its share, and as much of its jobs, however many guests join it", async () => {
		for (const path of ["a", "b", "c"]) {
			const phone = await server.guest();
			await phone("call/s3_upload_url", { path, size: largestUpload });
			const ofJob = { size: largestUpload, version: "", isWhole: true };
			await server.database
				.insertInto("files")
				.values({
					...{ ...ofJob, key: `jobs/${path}`, path: null },
					...{ owner: await idOf(phone), job: randomUUID() },
				})
				.execute();
			await signInByMail(server, phone, "cleo@example.com");
		}
		const cleo = await server.member("cleo");
		const id = await idOf(cleo);
		const sizes = (await server.allRows())
			.filter((row) => row.startsWith("public.files:"))
			.map((row) => JSON.parse(row.slice(row.indexOf("{"))))
			.filter(({ owner }) => owner === id)
			.map(({ job, size }) => [job !== null, size]);
		expect(sizes.sort()).toEqual([
			// The first guest's file has come before there was more of jobs.
			[false, largestUpload],
			[true, largestUpload],
			[true, largestUpload],
		]);
	});
});
