import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, expect, test } from "vitest";
import {
	type CallData,
	type CallName,
	callData,
} from "../../protocol/calls.ts";
import { priceEraser } from "../testing/priceEraser.ts";
import { openTestServer, type TestServer } from "../testing/testServer.ts";
import {
	createJob,
	giveTemplate,
	idOf,
	readDocument,
	signInByMail,
	upload,
	type Visitor,
} from "../testing/testVisitor.ts";

let server: TestServer;
/** Has a film on its way, a job, credits and a code for friends. */
let ann: Visitor;
let job = "";
let annsProfile: `people/${string}`;
const purchase = randomUUID();
const template = randomUUID();
/** What others may try: all that can be asked for, with the names of what is Ann's. */
let calls: { [Name in CallName]: CallData<Name> };

const film = { path: "remote/film.mp4", size: 5 };

beforeAll(async () => {
	server = await openTestServer("all in itself", { welcomeGift: 50 });
	await priceEraser(server.folder);
	ann = await server.member("ann");
	await ann("call/grant_welcome_credits", {});
	await upload(server.address, ann, film.path, "Dear,");
	await upload(server.address, ann, "remote/other.mp4", "other");
	job = (await createJob(ann, "remote/other.mp4")).job_id;
	const annId = await idOf(ann);
	annsProfile = `people/${annId}`;
	calls = {
		s3_upload_url: film,
		s3_upload_finish: film,
		s3_download_url: { path: film.path },
		files_check: {},
		s3_metadata: { path: film.path },
		s3_list: { path: "remote" },
		s3_copy: { from: film.path, to: "profiles/film.mp4" },
		s3_copy_directory: { from: "remote", to: "profiles" },
		s3_delete: { path: film.path },
		s3_delete_directory: { path: "remote" },
		job_create: {
			job_id: job,
			route: "/video/interpolate",
			path_in_video: film.path,
		},
		job_cancel: { job_id: job },
		job_received: { job_id: job },
		report_create: { image_path: "projects/edit/1.png", app_version: "1.0.0" },
		template_report: { tid: template, app_version: "1.0.0" },
		people_report: { uid: annId, app_version: "1.0.0" },
		feedback_create: {
			request_id: randomUUID(),
			message: "Well done",
			app_version: "1.0.0",
		},
		people_update: { name: "Ann", line: "Films of the sea" },
		people_templates: { uid: annId },
		grant_welcome_credits: {},
		referral_redeem: { code: "ABCDEFGH" },
		credits_changes: {},
		credits_prices: {},
		credits_spend: { request_id: job, tool: "eraser" },
		credits_give_back: { request_id: job },
		store_paywall: { placement: "plc_default" },
		store_buy: {
			request_id: purchase,
			product: "tk_1y_ft",
			price: 59.99,
			trial_days: 7,
		},
		store_restore: {},
		store_customer_page: {},
		plan_cancel: {},
		plan_resume: {},
		plan_remind: { remind: false },
		push_subscribe: {
			endpoint: "https://fcm.googleapis.com/fcm/send/ann",
			p256dh: "a".repeat(87),
			auth: "a".repeat(22),
			language: "en",
		},
		push_unsubscribe: { endpoint: "https://fcm.googleapis.com/fcm/send/ann" },
		template_publish: { tid: template, name: "Summer", is_private: true },
		template_delete: { tid: template },
		template_read: { tid: template },
		template_feed: { sort: "newest" },
		template_mine: { list: "given" },
		template_marks: { tids: [template] },
		template_like: { tid: template, liked: true },
		template_save: { tid: template, saved: true },
	};
	await giveTemplate(server.address, ann, template, { is_private: true });
	expect((await ann("call/store_buy", calls.store_buy)).status).toBe(200);
	await ann("call/people_update", calls.people_update);
});

afterAll(() => server.close());

async function whatAnnHas() {
	const place = { path: film.path };
	const address = await (await ann("call/s3_download_url", place)).json();
	const text = await (await fetch(new URL(address.url, server.address))).text();
	const folder = { path: "remote" };
	return {
		credit: await readDocument(ann, "userCredit"),
		plan: await readDocument(ann, "plan"),
		profile: await readDocument(ann, annsProfile),
		template: await (await ann("call/template_read", { tid: template })).json(),
		files: await (await ann("call/s3_list", folder)).json(),
		text,
	};
}

test("nobody who is not signed in gets an answer", async () => {
	const nobody = server.visitor();
	for (const [name, data] of Object.entries(calls))
		expect((await nobody(`call/${name}`, data)).status, name).toBe(401);
	for (const path of [`jobs/${job}`, "userCredit", "plan", annsProfile])
		expect((await nobody(`live?${path}`)).status, path).not.toBe(200);
	// What only looks like an id is none.
	const lines = "-".repeat(36);
	for (const path of ["live?jobs/", "live?purchases/", "people/"])
		expect((await ann(path + lines)).status, path).toBe(404);
	expect((await ann(`tpl/${lines}/a`)).status).toBe(404);
});

const oddPaths = [
	..."\0\n\x85\xa0\u200b\u2028\u2029\u2215\ufeff\ud800\\".split(""),
	...["%2f", "%252f", "%00", "?", "#", ".", " ", ""],
]
	.map((odd) => `remote${odd}/../../eve/a.mp4`)
	.concat("/etc/passwd", "..", "remote/.. /a", "remote/...", "remote/%2e%2e/a");

test("odd data are refused", async () => {
	for (const name of Object.keys(callData) as CallName[]) {
		const data = calls[name];
		const more = await ann(`call/${name}`, { ...data, more: 1 });
		expect(more.status, name).toBe(422);
		for (const key of Object.keys(data))
			for (const odd of oddPaths) {
				const { status } = await ann(`call/${name}`, { ...data, [key]: odd });
				// What people may write in their own words.
				if (["name", "description", "line", "message"].includes(key)) continue;
				// A friend's code is a text like any other, which nobody has.
				const isText = key === "code" && !odd.includes("\0");
				const refusal = isText ? 409 : 422;
				expect(status, `${name}: ${key} ${JSON.stringify(odd)}`).toBe(refusal);
			}
	}
	expect((await ann("files/%")).status).toBe(403);
});

test.each(["a guest", "somebody with an account"])(
	"%s sees, changes and counts nothing of another's",
	async (who) => {
		const eve = server.visitor();
		if (who === "a guest") await eve("auth/sign-in/anonymous", {});
		else await signInByMail(server, eve, "eve@example.com");
		const before = await whatAnnHas();
		expect(before.text).toBe("Dear,");

		const answers: Partial<Record<CallName, [number, unknown]>> = {};
		for (const name of Object.keys(calls) as CallName[]) {
			const response = await eve(`call/${name}`, calls[name]);
			answers[name] = [response.status, await response.json()];
		}
		expect(answers).toMatchObject({
			// A place of her own by the same name.
			s3_upload_url: [200, { urls: { 1: expect.any(String) } }],
			s3_upload_finish: [409, {}],
			s3_download_url: [404, {}],
			s3_metadata: [200, { file: null }],
			s3_list: [200, { files: [] }],
			// There is nothing of hers to copy or delete.
			s3_copy: [200, {}],
			s3_copy_directory: [200, {}],
			s3_delete: [200, {}],
			s3_delete_directory: [200, {}],
			job_create: [404, {}],
			// Whether there is such a job is not told.
			job_cancel: [200, {}],
			job_received: [200, {}],
			grant_welcome_credits: [200, { granted: who !== "a guest" }],
			referral_redeem: [who === "a guest" ? 403 : 409, {}],
			credits_spend: [who === "a guest" ? 409 : 200, {}],
			credits_give_back: [200, {}],
			store_buy: [who === "a guest" ? 403 : 404, {}],
			plan_cancel: [404, {}],
			plan_resume: [404, {}],
			plan_remind: [404, {}],
			template_publish: [who === "a guest" ? 403 : 404, {}],
			template_read: [200, { template: null }],
			template_feed: [200, { templates: [] }],
			template_mine: [200, { templates: [] }],
			template_like: [404, {}],
			template_save: [404, {}],
			// Others see no more of her than she shows everybody.
			people_templates: [200, { templates: [] }],
			people_update: [who === "a guest" ? 403 : 200, {}],
			people_report: [200, {}],
			template_report: [404, {}],
		});
		expect(await readDocument(eve, `jobs/${job}`)).toBeNull();
		expect(await readDocument(eve, "plan")).toBeNull();
		expect(await readDocument(eve, `purchases/${purchase}`)).toBeNull();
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
