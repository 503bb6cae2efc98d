/*
 * Runs a server against a push service of its own and compares what phones have heard with what
 * people did. Both are shared by all tests, while each test gets a new Ann with a new phone, so
 * that no list holds what an earlier test caused. Notices arrive some time after the call that
 * causes them, so the tests poll for them before they look closer.
 */
import { randomUUID } from "node:crypto";
import { readFileSync } from "node:fs";
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { film } from "../../test/film.ts";
import { operatorKey } from "../operator/isOperator.ts";
import { startPushService } from "../testing/testPushService.ts";
import { openTestServer, type TestServer } from "../testing/testServer.ts";
import {
	createJob,
	giveTemplate,
	newsOf,
	readDocument,
	upload,
	type Visitor,
} from "../testing/testVisitor.ts";
import { isPushService } from "./pushServices.ts";

const secret = "the operator's";
let server: TestServer;
let service: Awaited<ReturnType<typeof startPushService>>;
let ann: Visitor;
let phone: ReturnType<typeof service.addPhone>;

beforeAll(async () => {
	// The push service has to run first, because the server is given its address.
	service = await startPushService();
	const settings = { secret, welcomeGift: 50, pushService: service.address };
	server = await openTestServer("all in itself", settings);
});

beforeEach(async () => {
	ann = await server.member();
	phone = service.addPhone();
	await subscribe(ann, phone.subscription, "de-AT");
});

afterAll(async () => {
	await server.close();
	await service.stop();
});

async function subscribe(who: Visitor, subscription: object, language = "en") {
	const data = { ...subscription, language };
	expect((await who("call/push_subscribe", data)).status).toBe(200);
}

/**
 * The answer isn't looked at: what a decision does shows in what the phones hear.
 */
async function decide(action: "approve" | "reject", id: string) {
	await fetch(`${server.address}/api/moderate`, {
		method: "POST",
		headers: { authorization: `Bearer ${operatorKey(secret)}` },
		body: JSON.stringify({ action, id }),
	});
}

async function giveAndApprove(): Promise<string> {
	const template = randomUUID();
	await giveTemplate(server.address, ann, template);
	await decide("approve", template);
	return template;
}

test("people hear of jobs, friends and templates, each once and in their language", async () => {
	await ann("call/grant_welcome_credits", {});
	await upload(server.address, ann, "remote/a.mp4", readFileSync(film));
	// Plain words under a film's name make the second job fail.
	await upload(server.address, ann, "remote/b.mp4", "no film");
	const good = await createJob(ann, "remote/a.mp4");
	// The news of each job is awaited before the next step, because the list below is compared in
	// order.
	await newsOf(ann, good.job_id);
	const bad = await createJob(ann, "remote/b.mp4");
	await newsOf(ann, bad.job_id);
	const { referralCode: code } = await readDocument(ann, "userCredit");
	const friend = await server.member();
	const friendsPhone = service.addPhone();
	await subscribe(friend, friendsPhone.subscription);
	await friend("call/referral_redeem", { code });
	const template = await giveAndApprove();
	// Says nothing new.
	await decide("approve", template);
	await decide("reject", template);

	// One each for the finished job, the failed one, the friend, the approval and the rejection;
	// approving twice adds none.
	await expect.poll(() => phone.heard.length).toBe(5);
	expect(phone.heard).toEqual([
		{ text: "Dein Auftrag ist fertig!", opens: `/?notice=job.${good.job_id}` },
		{
			text: "Dein Auftrag konnte nicht erledigt werden",
			opens: `/?notice=job.${bad.job_id}`,
		},
		{
			text: "Ein Freund hat dir 10 Credits eingebracht",
			opens: "/?notice=friends",
		},
		...[
			"Jetzt können alle deine Vorlage sehen",
			"Deine Vorlage wurde nicht veröffentlicht",
		].map((text) => ({ text, opens: `/?notice=template.${template}` })),
	]);
	// Only the person whose code was redeemed is told, not the one who redeemed it.
	expect(friendsPhone.heard).toEqual([]);
});

test("a phone is silent once it is signed out, its browser has forgotten us, or somebody else uses it", async () => {
	const signedOut = server.visitor();
	const others = [1, 2, 3].map(() => service.addPhone());
	const [forgetful, passedOn, unwilling] = others as [
		typeof phone,
		typeof phone,
		typeof phone,
	];
	for (const { subscription } of others) await subscribe(ann, subscription);
	// By the Web Push standard, 410 means that this subscription is gone for good.
	forgetful.status = 410;
	// As long as one, but no key that anything could be sealed with.
	const impossible = service.addPhone().subscription;
	// With the B these are 87 characters, just what the 65 bytes of a real key take in base64url.
	await subscribe(ann, { ...impossible, p256dh: `B${"A".repeat(86)}` });
	const bob = await server.member();
	// The same address now belongs to Bob, so Ann's notices must no longer reach it.
	await subscribe(bob, passedOn.subscription);
	const { endpoint } = unwilling.subscription;
	// Nobody else can end it.
	await bob("call/push_unsubscribe", { endpoint: phone.subscription.endpoint });
	await ann("call/push_unsubscribe", { endpoint });

	await giveAndApprove();
	await expect.poll(() => phone.heard.length).toBe(1);
	const rows = async () => (await server.allRows()).join();
	// Polled, because the address goes only after the server has tried to send there.
	await expect.poll(rows).not.toContain(impossible.endpoint);
	// From here on the service would accept a message for this phone, so its empty list at the end
	// isn't owed to the 410.
	forgetful.status = 201;
	const second = randomUUID();
	// Ann gives the template while she is still signed in; the decision follows once she isn't.
	await giveTemplate(server.address, ann, second);
	await ann("auth/sign-out", {});
	await decide("approve", second);
	await signedOut("auth/sign-in/anonymous", {});
	// Silence can't be polled for, so a wrong message gets 300 ms to arrive.
	await new Promise((done) => setTimeout(done, 300));
	expect(phone.heard).toHaveLength(1);
	expect(others.map(({ heard }) => heard)).toEqual([[], [], []]);
});

test("a browser with a new address hears there what it has missed, in its language", async () => {
	const renewed = service.addPhone();
	const { endpoint } = phone.subscription;
	// The server tries again later.
	phone.status = 503;
	const template = await giveAndApprove();
	const waiting = async () => (await server.allRows()).join();
	await expect.poll(waiting).toContain(template);
	// Nobody takes over what others hear.
	const thief = service.addPhone();
	const bob = await server.member();
	// Bob comes before Ann, while there is still something to take over. His call is answered with
	// 200 all the same; only his empty list shows that he got nothing of hers.
	await subscribe(bob, { ...thief.subscription, renews: endpoint });
	// This sends `en`, the default of `subscribe`, yet the text below is German: what was missed
	// comes in the language of the old address.
	await subscribe(ann, { ...renewed.subscription, renews: endpoint });
	await expect
		.poll(() => renewed.heard.map(({ text }) => text))
		.toEqual(["Jetzt können alle deine Vorlage sehen"]);
	expect(thief.heard).toEqual([]);
	expect(await waiting()).not.toContain(endpoint);
});

test("the server sends only to the services of browsers", async () => {
	const { subscription } = phone;
	// Each refused address differs from a real one in protocol, port, user name or host.
	// `evilpush.apple.com`, for one, ends in `push.apple.com`, but without a dot before it.
	for (const [endpoint, isKnown] of [
		["https://fcm.googleapis.com/fcm/send/a:b", true],
		["https://updates.push.services.mozilla.com/wpush/v2/a", true],
		["https://web.push.apple.com/a", true],
		["https://wns2-par02p.notify.windows.com/w/?token=a", true],
		["http://fcm.googleapis.com/a", false],
		["https://fcm.googleapis.com:8443/a", false],
		["https://me@fcm.googleapis.com/a", false],
		["https://fcm.googleapis.com.example.com/a", false],
		["https://evilpush.apple.com/a", false],
		["https://169.254.169.254/latest", false],
		["http://localhost:5432/", false],
	] as const) {
		expect(isPushService(endpoint), endpoint).toBe(isKnown);
		// Only refused addresses go on to the call, which has to turn them down by the same rule.
		if (isKnown) continue;
		const data = { ...subscription, endpoint, language: "en" };
		expect((await ann("call/push_subscribe", data)).status).toBe(422);
	}
});
