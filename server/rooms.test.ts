import { randomUUID } from "node:crypto";
import { readFileSync } from "node:fs";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { film } from "../test/film.ts";
import {
	openTestServer,
	surroundings,
	type TestServer,
} from "./testing/testServer.ts";
import {
	createJob,
	idOf,
	newsOf,
	readDocument,
	signInByMail,
	upload,
	type Visitor,
} from "./testing/testVisitor.ts";

describe.each(surroundings)("with %s", (around) => {
	let server: TestServer;

	beforeAll(async () => {
		server = await openTestServer(around, { welcomeGift: 50 });
	});

	afterAll(() => server.close());

	const rowsWith = async (...words: string[]) =>
		(await server.allRows()).filter((row) =>
			words.some((word) => row.includes(word)),
		);

	/** Leaves something everywhere: files, one that is on its way, jobs. */
	async function beBusy(visitor: Visitor): Promise<void> {
		await upload(server.address, visitor, "profiles/a.json", "[]");
		await visitor("call/s3_copy", { from: "profiles/a.json", to: "b.json" });
		await visitor("call/s3_upload_url", { path: "remote/late", size: 9 });
		const report = { image_path: "projects/edit/1.png", app_version: "1.0.0" };
		expect((await visitor("call/report_create", report)).status).toBe(200);
		await visitor("call/people_update", { name: "Ann", line: "" });
		const content = readFileSync(film);
		for (const path of ["remote/a.mp4", "remote/b.mp4"])
			await upload(server.address, visitor, path, content);
		const { job_id } = await createJob(visitor, "remote/a.mp4");
		await newsOf(visitor, job_id);
		await createJob(visitor, "remote/b.mp4");
	}

	test("an account that ends leaves nothing, and so does a guest who joins one", async () => {
		const phone = await server.guest();
		const guest = await idOf(phone);
		await beBusy(phone);
		expect((await rowsWith(guest)).length).toBeGreaterThan(5);

		await signInByMail(server, phone, "ann@example.com");
		const account = await idOf(phone);
		expect(account).not.toBe(guest);
		expect(await rowsWith(guest)).toEqual([]);
		await phone("call/grant_welcome_credits", {});
		await phone("call/store_buy", {
			request_id: randomUUID(),
			product: "tk_1m_ft",
			price: 9.99,
			trial_days: 7,
		});
		expect(await readDocument(phone, "plan")).not.toBeNull();
		await beBusy(phone);
		const friend = await server.member("friend");
		const { referralCode: code } = await readDocument(phone, "userCredit");
		expect((await friend("call/referral_redeem", { code })).status).toBe(200);
		expect((await rowsWith(account)).length).toBeGreaterThan(5);
		expect((await server.allFiles()).length).toBeGreaterThan(0);

		// Mails that nobody has opened yet.
		const email = "ann@example.com";
		await phone("auth/sign-in/magic-link", { email });
		await phone("auth/request-password-reset", { email });
		// Another phone still has its cookie for a minute.
		const other = await server.member("ann");
		await idOf(other);
		expect((await phone("auth/delete-user", {})).status).toBe(200);
		await readDocument(other, "userCredit").catch(() => {});
		await upload(server.address, other, "late", "late").catch(() => {});
		expect(await rowsWith(account, email)).toEqual([]);
		await expect.poll(server.allFiles).toEqual([]);
	});
});
