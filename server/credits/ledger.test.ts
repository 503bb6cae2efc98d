/*
 * Checks the ledger against a small model of it. The first test walks through orders of up to five
 * events such as buying, spending, merging and deleting, applies each to the real ledger and to a
 * `World`, and compares the balance with what `creditsIn` expects. It does so in one transaction,
 * where savepoints lead back from each branch and a rollback ends the walk. The second test sends
 * simultaneous calls to the server instead, to see that one account's last credits aren't spent
 * twice.
 */
import { randomUUID } from "node:crypto";
import { sql } from "kysely";
import type Stripe from "stripe";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import type { Product } from "../../protocol/store.ts";
import type { Database } from "../database/database.ts";
import { hasNoAccount } from "../database/hasNoAccount.ts";
import { PaymentNews } from "../store/paymentNews.ts";
import { priceEraser } from "../testing/priceEraser.ts";
import {
	openTestServer,
	surroundings,
	type TestServer,
} from "../testing/testServer.ts";
import {
	idOf,
	readDocument,
	signInByMail,
	type Visitor,
	visitorOf,
} from "../testing/testVisitor.ts";
import {
	balanceOf,
	bring,
	callOff,
	type Entry,
	joinLedgers,
	take,
} from "./ledger.ts";

const product: Product = {
	id: "plan",
	kind: "plan",
	price: { amount: 5, currency: "USD" },
	every: "month",
	credits: 260,
	trial: null,
};
const guestHas = 40;
/**
 * More than one payment's 260, but less than 260 + 40 = 300 with the guest's credits or 520 with
 * two payments. So whether the tool can be paid depends on what was merged and heard before.
 */
const toolPrice = 290;
const lastCredits = 100;

interface World {
	/** How much of each payment for the plan has stayed with us; null before it was paid. */
	paid: (number | null)[];
	/** As the server knows it. */
	heard: number[];
	isCancelled: boolean;
	isJoined: boolean;
	isDeleted: boolean;
	tool: "unpaid" | "paid" | "called off";
}

const beginning: World = {
	paid: [null, null],
	heard: [0, 0],
	isCancelled: false,
	isJoined: false,
	isDeleted: false,
	tool: "unpaid",
};

/**
 * Counts `heard` and not `paid`, because the ledger learns of a payment or refund only from a
 * message. The floor is for a refund after spending: 520 - 290 leaves 230, and one payment taken
 * back makes it -30, shown as 0. The debt stays: a merge afterwards gives 260 + 40 - 290 = 10.
 */
function creditsIn({ heard, isJoined, isDeleted, tool }: World): number {
	if (isDeleted) return 0;
	const ofPlan = heard.reduce((sum, kept) => sum + kept * product.credits, 0);
	const others = isJoined ? guestHas : 0;
	return Math.max(0, ofPlan + others - (tool === "paid" ? toolPrice : 0));
}

/** Transactions are a part of the one that is open. */
function within(step: Database): Database {
	const inner: Database = new Proxy(step, {
		get(target, name) {
			if (name === "transaction")
				return () => ({
					execute: (work: (step: Database) => unknown) => work(inner),
				});
			// Read from and bound to the real object, since private fields can't be reached when
			// `this` is the proxy.
			const value = Reflect.get(target, name, target);
			return typeof value === "function" ? value.bind(target) : value;
		},
	});
	return inner;
}

/** Tells how the payments stand there, whose ids are their places. */
const serviceIn = ({ paid }: World, metadata: object) =>
	({
		invoices: {
			retrieve: async (id: string) => ({
				status: "paid",
				payments: {
					data: [{ status: "paid", payment: { payment_intent: id } }],
				},
				parent: { subscription_details: { metadata } },
			}),
		},
		refunds: {
			list: async () => ({ data: [{ status: "succeeded", amount: 1 }] }),
		},
		paymentIntents: {
			// The id is a place in `paid`: a kept 1 gives 0 refunded, a kept 0 gives 1.
			retrieve: async (id: string) => ({
				latest_charge: {
					amount: 1,
					amount_refunded: 1 - Number(paid[Number(id)]),
				},
			}),
		},
	}) as unknown as Stripe;

describe.each(surroundings)("with %s", (around) => {
	let server: TestServer;
	let owner = "";
	let guest = "";
	const purchase = randomUUID();

	beforeAll(async () => {
		server = await openTestServer(around, { welcomeGift: lastCredits });
		await priceEraser(server.folder);
		const [member, stranger] = [
			await server.member("ann"),
			await server.guest(),
		];
		[owner, guest] = await Promise.all([idOf(member), idOf(stranger)]);
		await server.database.transaction().execute(async (step) => {
			const gift = { reason: "welcome", request: "", subject: null } as const;
			await bring(step, { ...gift, owner: guest }, "gift", guestHas);
			await step
				.insertInto("purchases")
				.values({ id: purchase, owner, product: JSON.stringify(product) })
				.execute();
		});
	});

	afterAll(() => server.close());

	test("whatever happens in whatever order, heard late and twice, leaves the right balance", async () => {
		const top = await server.database.startTransaction().execute();
		const step = within(top);
		const tool: Entry = {
			owner,
			reason: "tool",
			request: "cut",
			subject: "cut",
		};
		const events: Record<string, (world: World) => unknown> = {
			buy({ paid }) {
				paid[0] ??= 1;
			},
			renew({ paid, isCancelled }) {
				if (paid[0] !== null && !isCancelled) paid[1] ??= 1;
			},
			cancel(world) {
				world.isCancelled = true;
			},
			refund({ paid }) {
				if (paid[0] !== null) paid[0] = 0;
			},
			// The expectation is worked out before `take` runs. Once the tool was paid or called
			// off, and while the account lives, `take` finds the booking and says true without
			// taking anything, however low the balance.
			async spend(world) {
				const isPossible =
					!world.isDeleted &&
					(world.tool !== "unpaid" || creditsIn(world) >= toolPrice);
				expect(await take(step, tool, toolPrice)).toBe(isPossible);
				if (isPossible && world.tool === "unpaid") world.tool = "paid";
			},
			// Called off before it was paid, the tool leaves a line of 0, which makes a later
			// `spend` succeed for free.
			async "give back"(world) {
				await callOff(step, tool);
				world.tool = "called off";
			},
			async merge(world) {
				await joinLedgers(step, guest, owner);
				world.isJoined = true;
			},
			async delete(world) {
				await sql`delete from "user" where id = ${owner}`.execute(step);
				world.isDeleted = true;
			},
			/** All messages that there are, the last one first, and then again. */
			async hear(world) {
				const service = serviceIn(world, { purchase });
				const news = new PaymentNews(step, service, async () => {});
				const told = world.paid.flatMap((kept, id) =>
					kept === null ? [] : [{ object: "invoice", id: String(id) }],
				);
				for (const object of [...told.toReversed(), ...told])
					await news.hear({ data: { object } } as unknown as Stripe.Event);
				world.heard = world.paid.map(Number);
			},
		};

		/** How many events were left when this was met. What follows from the same is the same. */
		const known = new Map<string, number>();
		// Tries each event from this state, going deeper before the next. `hear` uses up nothing
		// of `left`, so it is tried even after the last event; the walk still ends, because
		// hearing the same again leads to a known state.
		async function goOn(before: World, left: number, path: string) {
			for (const [name, happen] of Object.entries(events)) {
				const isEvent = name !== "hear";
				if (isEvent && !left) continue;
				const world = structuredClone(before);
				const here = `${path}, ${name}`;
				// A `hear` within a `hear` uses the same name again, and PostgreSQL then goes back
				// to the newest savepoint of that name, not to the first. This works while `hear`
				// is the last of `events`, as the loop has nothing left to try from there.
				const point = `left${left}${isEvent}`;
				await top.savepoint(point).execute();
				try {
					await happen(world);
					const has = await balanceOf(step, owner);
					const sum = Object.values(has).reduce((sum, part) => sum + part);
					expect(sum, here).toBe(creditsIn(world));
					// Sums in a fixed order leave out ids and times, so that different paths to
					// the same bookings give the same key.
					const lines = await step
						.selectFrom("creditLines")
						.select(["owner", "kind", "reason", "request"])
						.select(({ fn }) => fn.sum("amount").as("amount"))
						.groupBy(["owner", "kind", "reason", "request"])
						.orderBy("owner")
						.orderBy("kind")
						.orderBy("reason")
						.orderBy("request")
						.execute();
					const key = JSON.stringify([world, lines]);
					const next = isEvent ? left - 1 : left;
					// A state is worth another visit only with more events left than before: met
					// with 3 left, it is skipped with 2. The -1 lets a new state with 0 left
					// through.
					if ((known.get(key) ?? -1) < next) {
						known.set(key, next);
						await goOn(world, next, here);
					}
				} catch (error) {
					// Nobody is there to have anything.
					if (!before.isDeleted || !hasNoAccount(error)) throw error;
				}
				// This also revives the transaction after a refused statement, as PostgreSQL
				// refuses all further queries until then.
				await top.rollbackToSavepoint(point as never).execute();
			}
		}
		try {
			await goOn(beginning, 5, "");
		} finally {
			await top.rollback().execute();
		}
		// It did not stop early.
		expect(known.size).toBeGreaterThan(100);
	});

	test("500 phones that spend the same last credits get each of them once", async () => {
		const cookies = new Map<string, string>();
		// They share one map of cookies, so signing in with `first` signs in the others, too.
		const phone = () =>
			visitorOf(server.address, undefined, undefined, cookies);
		const first = phone();
		await signInByMail(server, first, "bob@example.com");
		await first("call/grant_welcome_credits", {});
		const spend = async (visitor: Visitor) => {
			const data = { request_id: randomUUID(), tool: "eraser" };
			const ask = async () =>
				(await visitor("call/credits_spend", data)).json();
			// Its first answer was lost.
			const answers = await Promise.all([ask(), ask()]);
			expect(answers[0]).toEqual(answers[1]);
			return answers[0].spent ?? answers[0].code;
		};
		const ends = await Promise.all(
			Array.from({ length: 500 }, () => spend(phone())),
		);
		expect(ends.filter((end) => end === 1)).toHaveLength(lastCredits);
		expect(ends.filter((end) => end === "short-of-credits")).toHaveLength(
			500 - lastCredits,
		);
		expect(await readDocument(first, "userCredit")).toMatchObject({ gift: 0 });
	});
});
