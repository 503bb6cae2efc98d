import { execFileSync } from "node:child_process";
import { randomUUID } from "node:crypto";
import { readFileSync } from "node:fs";
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import { jobStatus } from "../../protocol/jobs.ts";
import { film } from "../../test/film.ts";
import shipped from "../store/store.json?raw";
import {
	openTestServer,
	surroundings,
	type TestServer,
} from "../testing/testServer.ts";
import {
	createJob,
	idOf,
	newsOf,
	readDocument,
	upload,
	type Visitor,
} from "../testing/testVisitor.ts";
import { bring } from "./ledger.ts";

const content = readFileSync(film);

let server: TestServer;

beforeAll(async () => {
	server = await openTestServer(surroundings.at(-1), { welcomeGift: 3 });
});

afterAll(() => server.close());

async function member(name: string): Promise<Visitor> {
	const visitor = await server.member(name);
	await visitor("call/grant_welcome_credits", {});
	return visitor;
}

const creditOf = (visitor: Visitor) => readDocument(visitor, "userCredit");

test("work costs credits when there is a result, and never more than somebody has", async () => {
	const ann = await member("ann");
	const work = async (name: string, content: Uint8Array<ArrayBuffer>) => {
		await upload(server.address, ann, name, content);
		const { job_id } = await createJob(ann, name);
		return (await newsOf(ann, job_id)).at(-1)?.status;
	};
	expect(await work("letter", new TextEncoder().encode("Dear"))).toBe(
		jobStatus.badInput,
	);
	expect(await creditOf(ann)).toMatchObject({ gift: 3 });
	// Three seconds cost two.
	const ends = await Promise.all([
		work("a.mp4", content),
		work("b.mp4", content),
	]);
	expect(ends.sort()).toEqual([jobStatus.done, jobStatus.shortOfCredits]);
	expect(await creditOf(ann)).toMatchObject({ gift: 1 });
	// The gift comes once.
	await ann("call/grant_welcome_credits", {});
	expect(await creditOf(ann)).toMatchObject({ gift: 1 });
});

test("work is refused that costs more than its owner has seen, and what is called off costs nothing", async () => {
	const hal = await member("hal");
	const work = async (price: number) => {
		await upload(server.address, hal, "remote/a.mp4", content);
		const { job_id } = await createJob(hal, "remote/a.mp4", undefined, price);
		return job_id;
	};
	const [last] = (await newsOf(hal, await work(1))).slice(-1);
	expect(last?.status).toBe(jobStatus.dearer);
	expect(await creditOf(hal)).toMatchObject({ gift: 3 });

	const job = await work(2);
	await expect.poll(async () => (await creditOf(hal)).gift).toBe(1);
	await hal("call/job_cancel", { job_id: job.toUpperCase() });
	expect((await newsOf(hal, job)).at(-1)?.status).toBe(jobStatus.cancelled);
	expect(await creditOf(hal)).toMatchObject({ gift: 3 });
	const { changes } = await (await hal("call/credits_changes", {})).json();
	expect(changes).toMatchObject([
		{ reason: "job", subject: "/video/interpolate", amount: -2, back: 2 },
		{ reason: "welcome", amount: 3, back: 0 },
	]);
});

test("nobody has work done for nothing by the id of a job that is long forgotten", async () => {
	const mia = await member("mia");
	await server.database.transaction().execute(async (step) => {
		const owner = await idOf(mia);
		const entry = { owner, reason: "earlier", request: "" } as const;
		await bring(step, { ...entry, subject: null }, "gift", 10);
	});
	const id = randomUUID();
	const orderAgain = async (price?: number) => {
		// As the server does it after a week.
		await server.database.deleteFrom("jobs").where("id", "=", id).execute();
		await upload(server.address, mia, "remote/a.mp4", content);
		await createJob(mia, "remote/a.mp4", id, price);
	};
	const endOf = async () => (await newsOf(mia, id)).at(-1)?.status;
	for (const left of [11, 9]) {
		await orderAgain();
		expect(await endOf()).toBe(jobStatus.done);
		expect(await creditOf(mia)).toMatchObject({ gift: left });
	}
	await orderAgain(0);
	expect(await endOf()).toBe(jobStatus.dearer);
	await orderAgain();
	await expect.poll(async () => (await creditOf(mia)).gift).toBe(7);
	for (const job_id of [id, id.toUpperCase()])
		await mia("call/job_cancel", { job_id });
	expect(await endOf()).toBe(jobStatus.cancelled);
	expect(await creditOf(mia)).toMatchObject({ gift: 9 });
});

test("a film costs what its pictures are worth, however short it says it is", async () => {
	const folder = await mkdtemp(join(tmpdir(), "klipora-films-"));
	const hurried = join(folder, "film.mp4");
	const options = ["-itsscale", "0.01", "-i", film, "-c", "copy", hurried];
	execFileSync("ffmpeg", ["-v", "error", ...options]);
	const dan = await member("dan");
	await upload(server.address, dan, "film", await readFile(hurried));
	await rm(folder, { recursive: true });
	const { job_id } = await createJob(dan, "film");
	expect((await newsOf(dan, job_id)).at(-1)?.status).toBe(jobStatus.done);
	expect(await creditOf(dan)).toMatchObject({ gift: 1 });
});

test("a friend's code brings both something, once", async () => {
	const [bob, cleo] = [await member("bob"), await member("cleo")];
	const { referralCode: code } = await creditOf(bob);
	const redeem = async (visitor: Visitor, code: string | null) =>
		(await visitor("call/referral_redeem", { code })).json();
	expect(await redeem(bob, code)).toMatchObject({
		code: "cannotUseOwnReferralCode",
	});
	expect(await redeem(cleo, "no code")).toMatchObject({
		code: "referralCodeFormat",
	});
	const answers = await Promise.all([redeem(cleo, code), redeem(cleo, code)]);
	expect(answers).toContainEqual({
		credits_earned: 5,
	});
	expect(answers).toContainEqual(
		expect.objectContaining({ code: "referralAlreadyRedeemed" }),
	);
	expect(await creditOf(cleo)).toMatchObject({
		gift: 3,
		referral: 5,
		hasRedeemed: true,
	});
	expect(await creditOf(bob)).toMatchObject({
		referral: 10,
		referralCount: 1,
	});
});

test("an account that ends and begins anew has had what it had", async () => {
	const redeem = async (visitor: Visitor, code: string | null) =>
		(await visitor("call/referral_redeem", { code })).json();
	const friend = await member("friend");
	const invited = await member("invited");
	await redeem(invited, (await creditOf(friend)).referralCode);
	for (const visitor of [friend, invited])
		expect((await visitor("auth/delete-user", {})).status).toBe(200);

	const again = await member("friend");
	expect(await creditOf(again)).toMatchObject({ gift: 0, referralCount: 1 });
	const invitedAgain = await member("INVITED");
	expect(await creditOf(invitedAgain)).toMatchObject({
		gift: 0,
		referral: 0,
		hasRedeemed: true,
	});
	const { referralCode } = await creditOf(again);
	expect(await redeem(invitedAgain, referralCode)).toMatchObject({
		code: "referralAlreadyRedeemed",
	});
	expect(await creditOf(again)).toMatchObject({ referral: 0 });
});

test("other spellings of an address are no other people", async () => {
	const [eve, gus] = [await member("eve"), await member("gus")];
	const codes = await Promise.all([eve, gus].map(creditOf));
	const again = await member("eve+again");
	expect(await creditOf(again)).toMatchObject({ gift: 0 });
	const redeem = async (visitor: Visitor, of: number) => {
		const code = codes[of]?.referralCode;
		return (await visitor("call/referral_redeem", { code })).json();
	};
	expect(await redeem(again, 0)).toMatchObject({
		code: "cannotUseOwnReferralCode",
	});
	expect(await redeem(again, 1)).toHaveProperty("credits_earned");
	expect(await redeem(eve, 1)).toMatchObject({
		code: "referralAlreadyRedeemed",
	});
});

test("the operator says what work costs and friends bring, and apps know it", async () => {
	const mine = JSON.parse(shipped);
	mine.jobs = { "/video/interpolate": 1 };
	mine.friends.most = 1;
	await writeFile(join(server.folder, "store.json"), JSON.stringify(mine));
	const pat = await member("pat");
	const told = await (await pat("remote-config")).json();
	expect(JSON.parse(told.job_prices)).toEqual(mine.jobs);
	expect(told.referralMaxRedemptions).toBe(1);
	// Another spelling of an address brings no more friends.
	const again = await member("pat+again");
	await creditOf(again);
	const invite = async (inviting: Visitor, name: string) => {
		const { referralCode: code } = await creditOf(inviting);
		const invited = await member(name);
		return (await invited("call/referral_redeem", { code })).json();
	};
	expect(await invite(pat, "friend")).toEqual({ credits_earned: 5 });
	for (const inviting of [pat, again])
		expect(await invite(inviting, "friend-too")).toMatchObject({
			code: "referralCodeLimitReached",
		});
	await upload(server.address, pat, "film", content);
	const { job_id } = await createJob(pat, "film");
	expect((await newsOf(pat, job_id)).at(-1)?.status).toBe(jobStatus.done);
	expect(await creditOf(pat)).toMatchObject({ gift: 0 });
});
