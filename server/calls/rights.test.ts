import { afterAll, beforeAll, expect, test } from "vitest";
import {
	type CallData,
	type CallName,
	callData,
} from "../../protocol/calls.ts";
import { openTestServer, type TestServer } from "../testing/testServer.ts";
import {
	createJob,
	readDocument,
	signInByMail,
	upload,
	type Visitor,
} from "../testing/testVisitor.ts";

let server: TestServer;
/** Has a film on its way, a job, credits and a code for friends. */
let ann: Visitor;
let job = "";
/** What others may try: all that can be asked for, with the names of what is Ann's. */
let calls: { [Name in CallName]: CallData<Name> };

const film = { path: "remote/film.mp4", size: 5 };

beforeAll(async () => {
	server = await openTestServer("all in itself", { welcomeGift: 50 });
	ann = server.visitor();
	await signInByMail(server, ann, "ann@example.com");
	await ann("call/grant_welcome_credits", {});
	await upload(server.address, ann, film.path, "Dear,");
	await upload(server.address, ann, "remote/other.mp4", "other");
	job = (await createJob(ann, "remote/other.mp4")).job_id;
	calls = {
		s3_upload_url: film,
		s3_upload_finish: film,
		job_create: {
			job_id: job,
			route: "/video/interpolate",
			path_in_video: film.path,
		},
		job_cancel: { job_id: job },
		grant_welcome_credits: {},
		referral_redeem: { code: "ABCDEFGH" },
	};
});

afterAll(() => server.close());

async function whatAnnHas() {
	const { urls } = await (await ann("call/s3_upload_url", film)).json();
	return {
		credit: await readDocument(ann, "userCredit"),
		missing: urls,
	};
}

test("nobody who is not signed in gets an answer", async () => {
	const nobody = server.visitor();
	for (const [name, data] of Object.entries(calls))
		expect((await nobody(`call/${name}`, data)).status, name).toBe(401);
	for (const path of [`jobs/${job}`, "userCredit"])
		expect((await nobody(`live?${path}`)).status, path).not.toBe(200);
});

test("odd data are refused", async () => {
	for (const name of Object.keys(callData) as CallName[]) {
		const escaping = Object.fromEntries(
			Object.keys(calls[name]).map((key) => [key, "../eve/a.mp4"]),
		);
		const odd = { ...calls[name], more: 1 };
		for (const data of [odd, escaping]) {
			if (Object.keys(data).length === 0) continue;
			const { status } = await ann(`call/${name}`, data);
			// This one is a code like any other, which nobody has.
			expect(status, name).toBe(
				"code" in data && !("more" in data) ? 409 : 422,
			);
		}
	}
	const halfLetter = { ...film, path: "remote/\ud800" };
	expect((await ann("call/s3_upload_url", halfLetter)).status).toBe(422);
	expect((await ann("files/%")).status).toBe(403);
});

test.each(["a guest", "somebody with an account"])(
	"%s sees, changes and counts nothing of another's",
	async (who) => {
		const eve = server.visitor();
		if (who === "a guest") await eve("auth/sign-in/anonymous", {});
		else await signInByMail(server, eve, "eve@example.com");
		const before = await whatAnnHas();
		expect(before.missing).toEqual({});

		const answers: Partial<Record<CallName, [number, unknown]>> = {};
		for (const name of Object.keys(calls) as CallName[]) {
			const response = await eve(`call/${name}`, calls[name]);
			answers[name] = [response.status, await response.json()];
		}
		expect(answers).toMatchObject({
			// A place of her own by the same name.
			s3_upload_url: [200, { urls: { 1: expect.any(String) } }],
			s3_upload_finish: [409, {}],
			job_create: [404, {}],
			// Whether there is such a job is not told.
			job_cancel: [200, {}],
			grant_welcome_credits: [200, { granted: who !== "a guest" }],
			referral_redeem: [who === "a guest" ? 403 : 409, {}],
		});
		expect(await readDocument(eve, `jobs/${job}`)).toBeNull();
		expect(await readDocument(eve, "userCredit")).toMatchObject({
			gift: who === "a guest" ? 0 : 50,
		});
		await upload(server.address, eve, film.path, "Evil!");
		expect(await whatAnnHas()).toEqual(before);
		expect(await readDocument(ann, `jobs/${job}`)).not.toMatchObject({
			status: 499,
		});
	},
);
