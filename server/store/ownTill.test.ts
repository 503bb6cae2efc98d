import { randomUUID } from "node:crypto";
import { sql } from "kysely";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import type { PlanProduct } from "../../protocol/store.ts";
import type { Mail } from "../mail/sendMail.ts";
import { priceEraser } from "../testing/priceEraser.ts";
import {
	openTestServer,
	surroundings,
	type TestServer,
} from "../testing/testServer.ts";
import { idOf, readDocument, type Visitor } from "../testing/testVisitor.ts";
import { OwnTill } from "./ownTill.ts";
import { remindOfTrials } from "./remindOfTrials.ts";

describe.each(surroundings)("with %s", (around) => {
	let server: TestServer;

	beforeAll(async () => {
		server = await openTestServer(around, { welcomeGift: 50 });
		await priceEraser(server.folder);
	});

	afterAll(() => server.close());

	const monthly = { product: "tk_1m_ft", price: 9.99, trial_days: 7 };
	const buy = async (visitor: Visitor, order: object, id = randomUUID()) => {
		const data = { request_id: id, ...order };
		return (await visitor("call/store_buy", data)).json();
	};
	const planOf = (visitor: Visitor) => readDocument(visitor, "plan");
	const creditsOf = async (visitor: Visitor) => {
		const { gift, consumable, subscription } = await readDocument(
			visitor,
			"userCredit",
		);
		return { gift, consumable, subscription };
	};

	/** Lets that much time go by for all plans. */
	async function wait(time: string): Promise<void> {
		await sql`
			update plans set "paidFrom" = "paidFrom" - ${time}::interval,
			until = until - ${time}::interval
		`.execute(server.database);
		const till = new OwnTill(server.database);
		await Promise.all([till.keepTime(), till.keepTime()]);
	}

	test("a plan begins with its trial, is paid each month, and ends when it is cancelled", async () => {
		const ann = await server.member("ann");
		const paywall = await (
			await ann("call/store_paywall", { placement: "plc_nobody_knows" })
		).json();
		expect(paywall).toMatchObject({ name: "default", movesMoney: false });
		const ids = [randomUUID(), randomUUID()];
		// Two phones buy at once, and each asks twice.
		const answers = await Promise.all(
			[...ids, ...ids].map((id) => buy(ann, monthly, id)),
		);
		expect(answers).toContainEqual({ page: null });
		expect(answers).toContainEqual(
			expect.objectContaining({ code: "has-plan" }),
		);
		expect(await planOf(ann)).toMatchObject({
			state: "trial",
			nextPayment: { price: { amount: 9.99, currency: "USD" } },
		});
		expect(await creditsOf(ann)).toMatchObject({ subscription: 50 });

		await wait("6 days");
		expect(await planOf(ann)).toMatchObject({ state: "trial" });
		await wait("2 days");
		expect(await planOf(ann)).toMatchObject({ state: "running" });
		expect(await creditsOf(ann)).toMatchObject({ subscription: 310 });
		// No server ran for a while.
		await wait("2 months");
		expect(await creditsOf(ann)).toMatchObject({ subscription: 830 });

		await ann("call/plan_cancel", {});
		expect(await planOf(ann)).toMatchObject({
			state: "ending",
			nextPayment: null,
		});
		await ann("call/plan_resume", {});
		expect(await planOf(ann)).toMatchObject({ state: "running" });
		await ann("call/plan_cancel", {});
		await wait("32 days");
		expect(await planOf(ann)).toBeNull();
		expect(await creditsOf(ann)).toMatchObject({ subscription: 830 });
	});

	test("a mail comes before a trial ends, once, to whoever wants it", async () => {
		const [dan, eve] = [await server.member("dan"), await server.member("eve")];
		await buy(dan, { ...monthly, language: "de" });
		await buy(eve, monthly);
		await eve("call/plan_remind", { remind: false });
		const mails: Mail[] = [];
		const remind = (movesMoney: boolean) =>
			remindOfTrials(
				server.database,
				async (mail) => void mails.push(mail),
				movesMoney,
				server.address,
			);
		await wait("4 days");
		await remind(true);
		expect(mails).toEqual([]);
		await wait("2 days");
		await Promise.all([remind(true), remind(true)]);
		expect(mails).toMatchObject([
			{
				to: "dan@example.com",
				subject: expect.stringMatching(/^Deine Klipora-Testphase .* am \d+\. /),
				text: expect.stringContaining("9,99\u00a0$ im Monat"),
			},
		]);
	});

	test("nobody has two trials, or buys on terms that they have not seen", async () => {
		const bob = await server.member("bob");
		await buy(bob, monthly);
		await bob("auth/delete-user", {});
		const again = await server.member("bob");
		const { products } = await (
			await again("call/store_paywall", { placement: "plc_default" })
		).json();
		for (const { trial } of products as PlanProduct[]) expect(trial).toBeNull();
		for (const terms of [
			monthly,
			{ ...monthly, trial_days: 0, price: 1 },
			{ ...monthly, trial_days: 0, currency: "EUR" },
			{ ...monthly, product: "tk_free" },
		])
			expect(await buy(again, terms)).toMatchObject({ code: "terms-changed" });
		expect(await planOf(again)).toBeNull();
		expect(await buy(again, { ...monthly, trial_days: 0 })).toEqual({
			page: null,
		});
		expect(await planOf(again)).toMatchObject({ state: "running" });
		expect(await creditsOf(again)).toMatchObject({ subscription: 260 });
	});

	test("a person who is many buys one trial, also with all their accounts at once", async () => {
		const all = ["fay", "fay+1", "fay+2", "Fay+3"].map(server.member);
		const people = await Promise.all(all);
		const answers = await Promise.all(people.map((one) => buy(one, monthly)));
		expect(answers.filter(({ page }) => page === null)).toHaveLength(1);
		const plans = await Promise.all(people.map(planOf));
		expect(plans.filter(Boolean)).toHaveLength(1);
	});

	test("tools cost credits, unless their edit fails or a plan pays for them", async () => {
		const cleo = await server.member("cleo");
		const spend = async (id: string) => {
			const data = { request_id: id, tool: "eraser" };
			return (await cleo("call/credits_spend", data)).json();
		};
		const giveBack = (id: string) =>
			cleo("call/credits_give_back", { request_id: id });
		expect(await spend(randomUUID())).toMatchObject({
			code: "short-of-credits",
		});
		const pack = { product: "Trovisk_c_1", price: 4.99 };
		const bought = randomUUID();
		await Promise.all([buy(cleo, pack, bought), buy(cleo, pack, bought)]);
		expect(await readDocument(cleo, `purchases/${bought}`)).toMatchObject({
			state: "done",
		});
		const [kept, failed, late] = [randomUUID(), randomUUID(), randomUUID()];
		await Promise.all([kept, kept, failed].map(spend));
		expect(await creditsOf(cleo)).toMatchObject({ consumable: 398 });
		await Promise.all([failed, failed, late].map(giveBack));
		await spend(late);
		expect(await creditsOf(cleo)).toMatchObject({ consumable: 399 });
		await Promise.all(Array.from({ length: 80 }, randomUUID).map(giveBack));
		const lines = server.database.selectFrom("creditLines").select("id");
		expect((await lines.execute()).length).toBeLessThan(80);
		expect(await creditsOf(cleo)).toMatchObject({ consumable: 399 });
		await buy(cleo, monthly);
		expect(await spend(randomUUID())).toEqual({ spent: 0 });
	});
});

test("where nobody can pay there are no credits but the first ones, whatever is asked for", async () => {
	const server = await openTestServer(undefined, {
		welcomeGift: 50,
		triesTill: false,
	});
	const eve = await server.member("eve");
	const call = async (name: string, data = {}) =>
		(await eve(`call/${name}`, data)).json();
	expect(await call("store_paywall", { placement: "plc_credits" })).toEqual(
		expect.objectContaining({ products: [] }),
	);
	// Begun when there was somebody to pay.
	const begun = randomUUID();
	const owner = await idOf(eve);
	const pack = { id: "Trovisk_c_3", kind: "pack", credits: 8000 };
	const product = JSON.stringify(pack);
	const row = { id: begun, owner, product };
	await server.database.insertInto("purchases").values(row).execute();
	for (let time = 0; time < 3; time++) {
		await call("grant_welcome_credits");
		for (const order of [
			{ product: "Trovisk_c_3", price: 59.99, trial_days: 0 },
			{ product: "tk_1y_ft", price: 59.99, trial_days: 7 },
			{ product: "tk_1y_ft", price: 59.99, trial_days: 0 },
		])
			for (const request_id of [begun, randomUUID()])
				expect(await call("store_buy", { request_id, ...order })).toEqual(
					expect.objectContaining({ code: "terms-changed" }),
				);
	}
	expect(await readDocument(eve, "userCredit")).toMatchObject({
		gift: 50,
		consumable: 0,
		subscription: 0,
	});
	await server.close();
});
