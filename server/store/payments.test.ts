/*
 * Checks what an account has after payments, refunds, disputes and renewals, whatever way the news
 * of them arrives. A test orders through the visitor's calls, acts on the test payment service,
 * and then carries that service's messages to the server itself, so it decides their order, their
 * number and their moment. What it compares is what the visitor can read: the documents of
 * credits, plan and purchase. Server and service are started once for the tests of one surrounding
 * and shared by them, so each test works with members of its own.
 */
import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import {
	startPaymentService,
	type TestPaymentService,
} from "../testing/testPaymentService.ts";
import {
	openTestServer,
	surroundings,
	type TestServer,
} from "../testing/testServer.ts";
import { readDocument, type Visitor } from "../testing/testVisitor.ts";

/**
 * The expectations below count 400 consumable credits for this pack.
 */
const pack = { product: "Trovisk_c_1", price: 4.99 };
/**
 * Its trial brings 50 subscription credits and each paid renewal 260 more, so the sums below run
 * 50, 310, 570.
 */
const monthly = { product: "tk_1m_ft", price: 9.99, trial_days: 7 };

/** Ways that messages take. */
const ways: Record<string, (messages: string[]) => string[]> = {
	"in order": (messages) => messages,
	backwards: (messages) => messages.toReversed(),
	// Three messages come as 1, 2, 3, 3, 2, 1: each is heard again, and the second time in the
	// wrong order.
	twice: (messages) => [...messages, ...messages.toReversed()],
	"by halves": (messages) => [
		...messages.filter((_, index) => index % 2),
		...messages.filter((_, index) => index % 2 === 0),
	],
};

describe.each(surroundings)("with %s", (around) => {
	let server: TestServer;
	let service: TestPaymentService;

	// The service goes first, since the server is opened with its keys. The gift has to be above
	// zero: without it the shelf sells no packs, and plans bring no credits.
	beforeAll(async () => {
		service = await startPaymentService();
		const payments = service.keys;
		server = await openTestServer(around, { welcomeGift: 50, payments });
	});

	afterAll(async () => {
		await server.close();
		service.close();
	});

	// Whoever passes an id can repeat a request or share it between accounts; otherwise each call
	// is a new purchase.
	const buy = async (visitor: Visitor, order: object, id = randomUUID()) => {
		const data = { request_id: id, ...order };
		return (await visitor("call/store_buy", data)).json();
	};

	// The default signature is made anew at each call, so a message that was kept for a while
	// still counts as signed just now. The status tells the outcome: 200 is booked, 400 is a
	// signature that doesn't hold, 500 is a booking that failed.
	async function hear(message: string, signature = service.sign(message)) {
		const headers = { "stripe-signature": signature };
		const request = { method: "POST", headers, body: message };
		const address = `${server.address}/api/store/messages`;
		return (await fetch(address, request)).status;
	}

	// An account without a plan has null here, so that a plan that is gone can be compared like
	// any other state.
	async function whatHas(visitor: Visitor) {
		const { consumable, subscription } = await readDocument(
			visitor,
			"userCredit",
		);
		const plan = await readDocument(visitor, "plan");
		return { consumable, subscription, plan: plan?.state ?? null };
	}

	test.each(Object.entries(ways))(
		"what was paid is there, and what went back is not, when messages come %s",
		async (_, order) => {
			const ann = await server.member();
			// Each group of messages goes through the order under test. A repeated or late one
			// must be answered with 200 as well, because any other answer makes the service send
			// it again.
			const deliver = async () => {
				for (const message of order(service.takeMessages()))
					expect(await hear(message)).toBe(200);
			};
			const id = randomUUID();
			const { page } = await buy(ann, pack, id);
			// Asking again with the same id leads to the same page and not to a second purchase.
			expect(await buy(ann, pack, id)).toEqual({ page });
			expect(await whatHas(ann)).toMatchObject({ consumable: 0 });
			const paid = service.pay(page);
			await deliver();
			expect(await readDocument(ann, `purchases/${id}`)).toMatchObject({
				state: "done",
			});
			expect(await whatHas(ann)).toMatchObject({ consumable: 400 });
			// Half of the pack goes back: 400 - 200 = 200. The dispute then holds the rest, which
			// leaves 0.
			const refund = service.refund(paid, 0.5);
			await deliver();
			expect(await whatHas(ann)).toMatchObject({ consumable: 200 });
			const dispute = service.dispute(paid);
			await deliver();
			expect(await whatHas(ann)).toMatchObject({ consumable: 0 });
			// Winning returns what the dispute took and no more: the refund still stands, so it is
			// 200 and not 400. Once that refund fails, its 200 come back, too.
			service.win(dispute);
			await deliver();
			expect(await whatHas(ann)).toMatchObject({ consumable: 200 });
			service.failRefund(refund);
			await deliver();
			expect(await whatHas(ann)).toMatchObject({ consumable: 400 });

			const plan = service.pay((await buy(ann, monthly)).page);
			await deliver();
			const has = { consumable: 400, subscription: 50, plan: "trial" };
			expect(await whatHas(ann)).toEqual(has);
			const invoice = service.renew(plan.id);
			await deliver();
			expect(await whatHas(ann)).toMatchObject({
				subscription: 310,
				plan: "running",
			});
			// The refund takes the 260 of the first renewal, 310 - 260 = 50, and the renewal that
			// fails brings nothing but the mark that the plan is unpaid.
			if (invoice) service.refund(invoice, 1);
			service.renew(plan.id, false);
			await deliver();
			expect(await whatHas(ann)).toMatchObject({ subscription: 50 });
			expect(await readDocument(ann, "plan")).toMatchObject({ isUnpaid: true });
			// The renewal is paid, but its messages wait until after the cancellation. The plan
			// must be ending at once, without any message, and the late news must add its 260
			// without setting the plan running again.
			service.renew(plan.id);
			await ann("call/plan_cancel", {});
			expect(await whatHas(ann)).toMatchObject({ plan: "ending" });
			await deliver();
			expect(await whatHas(ann)).toMatchObject({
				subscription: 310,
				plan: "ending",
			});
			await ann("call/plan_resume", {});
			const last = service.renew(plan.id);
			await deliver();
			expect(await whatHas(ann)).toMatchObject({
				subscription: 570,
				plan: "running",
			});
			// Their bank takes the money back, which ends the plan there, too.
			if (last) service.dispute(last);
			// The first round tells of the dispute; the second carries whatever the service has to
			// say once the plan is ended there. The credits fall by one renewal, 570 - 260 = 310.
			await deliver();
			await deliver();
			expect(await whatHas(ann)).toMatchObject({
				subscription: 310,
				plan: null,
			});
		},
	);

	// Everything has happened at the service before the server hears the first message, so each
	// one tells of a state that may be long over.
	test("all at once and long after, messages leave what is true", async () => {
		const bob = await server.member();
		const paid = service.pay((await buy(bob, pack)).page);
		const plan = service.pay((await buy(bob, monthly)).page);
		service.renew(plan.id);
		service.refund(paid, 1);
		service.end(plan.id);
		const messages = service.takeMessages();
		// Each message goes out twice, all in parallel. The answers don't matter here, just what
		// is left: 400 - 400 for the pack and 50 + 260 for the plan.
		await Promise.all([...messages, ...messages].map((text) => hear(text)));
		expect(await whatHas(bob)).toEqual({
			consumable: 0,
			subscription: 310,
			plan: null,
		});
	});

	test("nobody gets anything by a message that the service has not signed just now", async () => {
		const eve = await server.member();
		const id = randomUUID();
		const { page } = await buy(eve, pack, id);
		service.pay(page);
		const messages = service.takeMessages();
		for (const message of messages) {
			// In turn: no signature, one by another secret, one by the right secret but for
			// another time, and one for a text that is longer by a space. The last shows that the
			// signature holds for the exact body.
			const forged = [
				"",
				service.sign(message, "whsec_guessed"),
				service.sign(message, undefined, 3600),
				service.sign(`${message} `),
			];
			for (const signature of forged)
				expect(await hear(message, signature)).toBe(400);
		}
		// The page that they come back to.
		const wayBack = await eve("store/back?de");
		// What follows the question mark chooses the language. Opening this page proves no
		// payment, so the purchase stays open and no credits come.
		expect(await wayBack.text()).toContain("diese Seite schließen");
		expect(await readDocument(eve, `purchases/${id}`)).toMatchObject({
			state: "open",
		});
		expect(await whatHas(eve)).toMatchObject({ consumable: 0 });
		// The same messages, now properly signed, are booked. So it was the signatures that were
		// refused, and the refusals have left nothing behind that blocks the purchase.
		for (const message of messages) await hear(message);
		expect(await whatHas(eve)).toMatchObject({ consumable: 400 });
	});

	test("the credits of a trial come once to a person who opens its page with two accounts", async () => {
		const people = [await server.member("kim"), await server.member("kim+2")];
		const pages = [];
		// Both pages are opened before either is paid, so both still offer the trial. Which
		// account gets its credits can be decided only when the payments are booked.
		for (const one of people) pages.push((await buy(one, monthly)).page);
		for (const page of pages) service.pay(page);
		const messages = service.takeMessages();
		for (const message of [...messages, ...messages]) await hear(message);
		const credits = people.map(
			async (one) => (await whatHas(one)).subscription,
		);
		// Either account may be the first, so the amounts are sorted before they are compared.
		expect((await Promise.all(credits)).sort()).toEqual([0, 50]);
	});

	test("two accounts that ask at once for one purchase don't get the dear thing for the cheap one's price", async () => {
		const bob = await server.member();
		await buy(bob, pack);
		for (let round = 0; round < 4; round++) {
			const [ann, id] = [await server.member(), randomUUID()];
			const dear = { product: "Trovisk_c_3", price: 59.99 };
			// Both requests carry one id and race for it. Exactly one may get a page, whichever
			// wins, and several rounds give the race a chance to go both ways.
			const answers = await Promise.all([
				buy(ann, dear, id),
				buy(bob, pack, id),
			]);
			expect(answers.filter(({ page }) => page)).toHaveLength(1);
		}
	});

	test("a plan whose renewal fails can be paid or cancelled for as long as the service waits for that", async () => {
		const deliver = async () => {
			for (const message of service.takeMessages())
				expect(await hear(message)).toBe(200);
		};
		const [ann, bob] = [await server.member(), await server.member()];
		const plans: Record<string, unknown>[] = [];
		for (const one of [ann, bob])
			plans.push(service.pay((await buy(one, monthly)).page));
		const ids = plans.map(({ id }) => String(id));
		for (const id of ids) service.renew(id, false);
		await deliver();
		for (let day = 0; day <= 10; day++) {
			for (const one of [ann, bob]) {
				const plan = await readDocument(one, "plan");
				expect(plan).toMatchObject({ state: "running", isUnpaid: true });
				const isOpen = Date.parse(plan?.until ?? "") > Date.now();
				// The date that the owner sees includes three days of grace, so it lies ahead on
				// days 0 to 2 and is past from day 3 on. The plan stays visible even then, because
				// one that isn't ending is kept until it is paid or cancelled.
				expect(isOpen, `on day ${day}`).toBe(day < 3);
				expect(await buy(one, monthly)).toMatchObject({ code: "has-plan" });
				const answer = await one("call/store_customer_page", {});
				expect(await answer.json()).toEqual({ page: "https://pay/me" });
			}
			for (const id of ids) service.wait(id, 1);
			await deliver();
		}
		service.renew(ids[0] ?? "");
		expect((await bob("call/plan_cancel", {})).status).toBe(200);
		// An ending plan has no days of grace, and this one's time is long past, so cancelling
		// removes it at once instead of leaving it as ending.
		expect(await whatHas(bob)).toMatchObject({ plan: null });
		await deliver();
		const paid = { isUnpaid: false, nextPayment: expect.anything() };
		expect(await readDocument(ann, "plan")).toMatchObject(paid);
		expect(await whatHas(bob)).toMatchObject({ plan: null });
		// The trial has been used, so the order has to name none.
		expect(await buy(bob, { ...monthly, trial_days: 0 })).toHaveProperty(
			"page",
		);
	});

	test("a plan ends when its last payment is given back, and one that the service has lost can be left and bought anew", async () => {
		const deliver = async () => {
			for (const message of service.takeMessages()) await hear(message);
		};
		const ann = await server.member();
		const plan = service.pay((await buy(ann, monthly)).page);
		// Two paid renewals: giving back the older one leaves the plan running, giving back the
		// newest ends it.
		const [first, last] = [service.renew(plan.id), service.renew(plan.id)];
		await deliver();
		if (first) service.refund(first, 1);
		await deliver();
		expect(await whatHas(ann)).toMatchObject({ plan: "running" });
		if (last) service.refund(last, 1);
		await deliver();
		expect(await whatHas(ann)).toMatchObject({ plan: null });
		// It has ended at the service, too, and not just in the server's own records.
		expect(plan.status).toBe("canceled");

		const again = { ...monthly, trial_days: 0 };
		const next = service.pay((await buy(ann, again)).page);
		await deliver();
		// The service now knows neither plan nor customer. Resuming is refused with 409 and leaves
		// the plan ending, and a pack can be bought all the same.
		service.forget(next.id);
		service.forget(String(next.customer));
		expect((await ann("call/plan_resume", {})).status).toBe(409);
		expect(await whatHas(ann)).toMatchObject({ plan: "ending" });
		service.pay((await buy(ann, pack)).page);
		await deliver();
		expect(await whatHas(ann)).toMatchObject({ consumable: 400 });
	});

	test("nobody pays two plans, and who leaves pays none", async () => {
		// Somebody whom the service refuses to forget holds up nobody else.
		const refused = { id: "held", owner: null };
		await server.database.insertInto("customers").values(refused).execute();
		const dan = await server.member();
		const first = await buy(dan, monthly);
		const second = await buy(dan, monthly);
		// Opening the second page has closed the first, so two open pages can't both be paid.
		expect(() => service.pay(first.page)).toThrow("closed");
		const ended = service.pay(second.page);
		// It returns what it delivered, so that the same messages can be brought again later.
		const deliver = async (messages = service.takeMessages()) => {
			for (const message of messages) expect(await hear(message)).toBe(200);
			return messages;
		};
		const old = await deliver();
		expect(await buy(dan, monthly)).toMatchObject({ code: "has-plan" });
		service.end(ended.id);
		await deliver();
		const third = await buy(dan, { ...monthly, trial_days: 0 });
		// Late news of a plan that is over closes no page for the next one.
		await deliver(old);
		const plan = service.pay(third.page);
		await deliver();
		expect(await whatHas(dan)).toMatchObject({ plan: "running" });
		const { page } = await (await dan("call/store_customer_page", {})).json();
		expect(page).toBe("https://pay/me");
		expect((await dan("auth/delete-user", {})).status).toBe(200);
		// The customer may vanish from the service some time after the account's deletion is
		// answered, hence the polling.
		await expect.poll(() => service.isKnown(String(plan.customer))).toBe(false);
		// What the service says of it later is for nobody.
		await deliver();
	});
});
