import { type Selectable, sql } from "kysely";
import type Stripe from "stripe";
import { z } from "zod";
import { holdAccounts } from "../credits/ledger.ts";
import type { Database } from "../database/database.ts";
import { hasNoAccount } from "../database/hasNoAccount.ts";
import type { Tables } from "../database/tables.ts";
import { isMissing, isOwed } from "./paymentService.ts";
import { tellPlan } from "./plans.ts";
import { bringPack, bringPlan, endPurchase, noteTrial } from "./purchases.ts";

type Purchase = Selectable<Tables["purchases"]> & { email: string };

/** What the service knows of something that was sold here: whose it is, and what. */
interface Sold {
	metadata?: Stripe.Metadata | null;
	customer?: string | { id: string } | null;
}

const hourMs = 3_600_000;
/** So long the service remembers what it has told. */
const rememberedMs = 30 * 24 * hourMs;

/** Disputes in which the money has gone back, at least for now. */
const takenBack =
	/^(needs_response|under_review|appeal_needs_response|appeal_under_review|lost)$/;

/**
 * What the payment service tells of what people have paid. Its messages come late, twice
 * and in any order: each only says what to look at, and what is booked is how that stands now.
 */
export class PaymentNews {
	#caughtUpAt = 0;

	constructor(
		private readonly database: Database,
		private readonly service: Stripe,
		/** Somebody's plan has begun: they need no other. */
		private readonly onPlan: (owner: string) => Promise<void>,
	) {}

	async hear({ type, data: { object } }: Stripe.Event): Promise<void> {
		switch (object.object) {
			case "checkout.session":
				return this.#session(
					object.id,
					type === "checkout.session.async_payment_failed",
				);
			case "subscription":
				return this.subscription(object.id);
			case "invoice":
				return object.id ? this.#invoice(object.id) : undefined;
			case "charge":
			case "refund":
				return this.#payment(idOf(object.payment_intent));
			case "dispute":
				return this.#dispute(object.id);
		}
	}

	/**
	 * At the start and once an hour, looks what was told that nobody has booked: a database that was brought
	 * back from a copy knows nothing of what people have paid since.
	 */
	async catchUp(): Promise<void> {
		const now = Date.now();
		if (now - this.#caughtUpAt < hourMs) return;
		const known = await this.database
			.selectFrom("paymentNews")
			.select("heardUntil")
			.executeTakeFirst();
		const from = known?.heardUntil.getTime() ?? now - rememberedMs;
		await this.#lookAtOverdue();
		const told = this.service.events.list({
			// What happens in that moment may be told a little later.
			created: { gte: Math.floor((from - hourMs / 6) / 1000) },
			limit: 100,
		});
		const heard = new Set<string>();
		for await (const event of told) {
			const { id } = event.data.object as { id?: string };
			const subject = `${id} ${event.type.endsWith("failed")}`;
			if (heard.has(subject)) continue;
			heard.add(subject);
			await this.hear(event).catch((error) => {
				if (!isMissing(error)) throw error;
			});
		}
		const heardUntil = new Date(now);
		await this.database
			.insertInto("paymentNews")
			.values({ heardUntil })
			.onConflict((line) => line.column("isOnly").doUpdateSet({ heardUntil }))
			.execute();
		this.#caughtUpAt = now;
	}

	/** Plans that should have been paid anew by now, or have ended. */
	async #lookAtOverdue(): Promise<void> {
		const overdue = await this.database
			.selectFrom("plans")
			.select("subscription")
			.where("subscription", "is not", null)
			.where("isEnding", "=", false)
			.where("until", "<", sql<Date>`now()`)
			.execute();
		for (const { subscription } of overdue)
			await this.subscription(subscription ?? undefined);
	}

	/** Finds what this person has paid, also with an account that is lost. */
	async findAgain(email: string): Promise<void> {
		const { data: people } = await this.service.customers.list({ email });
		for (const { id: customer } of people)
			for await (const { id } of this.service.checkout.sessions.list({
				customer,
				status: "complete",
			}))
				await this.#session(id, false);
	}

	/** A page where people pay. */
	async #session(id: string, hasFailed: boolean): Promise<void> {
		const session = await this.service.checkout.sessions.retrieve(id);
		const { status, payment_status, metadata } = session;
		if (status === "complete") {
			// What was bought is there before it is said to be.
			await this.#payment(idOf(session.payment_intent));
			await this.subscription(idOf(session.subscription));
			await this.#invoice(idOf(session.invoice));
		}
		const isDone = status === "complete" && payment_status !== "unpaid";
		const purchase = purchaseIn(metadata);
		if (purchase && (isDone || hasFailed || status === "expired"))
			await endPurchase(this.database, purchase, isDone ? "done" : "over");
	}

	/** A plan, as long as it runs there and when it has ended. */
	async subscription(id: string | undefined): Promise<void> {
		if (!id) return;
		await this.#plan(id).catch(async (error) => {
			if (!isMissing(error)) throw error;
			// It was deleted there, or the keys are others now: nobody pays it any more.
			await this.database
				.updateTable("plans")
				.set({ isEnding: true, isUnpaid: false })
				.where("subscription", "=", id)
				.returning(tellPlan)
				.execute();
		});
	}

	async #plan(id: string): Promise<void> {
		let isRunning = false;
		const owner = await this.#book(
			id,
			() => this.service.subscriptions.retrieve(id),
			(found) => found,
			async (step, found, { id, owner, product, email }) => {
				// Nobody has ever paid it.
				if (/^incomplete/.test(found.status) || product.kind !== "plan") return;
				isRunning = !found.ended_at;
				const [item] = found.items.data;
				const isUnpaid = isOwed(found.status);
				const end =
					found.ended_at ??
					// What isn't paid has not begun.
					(isUnpaid ? item?.current_period_start : item?.current_period_end);
				const state = {
					isTrial: found.status === "trialing",
					isEnding:
						found.cancel_at_period_end ||
						Boolean(found.cancel_at ?? found.ended_at),
					isUnpaid,
					until: new Date((end ?? 0) * 1000),
					subscription: found.id,
				};
				if (found.trial_start) await noteTrial(step, email, id);
				await step
					.insertInto("plans")
					.values({
						...state,
						id,
						owner,
						product: JSON.stringify(product),
						paidFrom: new Date((found.trial_end ?? found.start_date) * 1000),
						remindIn: found.metadata.remindIn || null,
					})
					.onConflict((conflict) => conflict.column("id").doUpdateSet(state))
					.returning(tellPlan)
					.execute();
			},
		);
		if (owner && isRunning) await this.onPlan(owner);
	}

	/** What is paid for one time of a plan, or nothing for its trial. */
	async #invoice(id: string | undefined): Promise<void> {
		if (!id) return;
		await this.#book(
			id,
			async () => {
				const invoice = await this.service.invoices.retrieve(id, {
					expand: ["payments"],
				});
				const shares = (invoice.payments?.data ?? [])
					.filter(({ status }) => status === "paid")
					.map(({ payment }) => this.#keptShare(idOf(payment.payment_intent)));
				return { invoice, kept: Math.min(1, ...(await Promise.all(shares))) };
			},
			({ invoice: { parent, customer } }) => ({
				metadata: parent?.subscription_details?.metadata,
				customer,
			}),
			async (
				step,
				{ invoice, kept },
				{ id: purchase, owner, product, email },
			) => {
				if (product.kind !== "plan" || invoice.status !== "paid") return;
				const { trial } = product;
				const isTrial = invoice.total === 0 && trial;
				const isFirst = isTrial && (await noteTrial(step, email, purchase));
				const ofTrial = isFirst ? trial.credits : 0;
				const credits = isTrial ? ofTrial : product.credits;
				const left = Math.round(credits * kept);
				await bringPlan(step, owner, id, product, left);
			},
		);
	}

	/** A payment that is paid, or has gone back. */
	async #payment(id: string | undefined): Promise<void> {
		if (!id) return;
		await this.#book(
			id,
			async () => ({
				payment: await this.service.paymentIntents.retrieve(id),
				kept: await this.#keptShare(id),
			}),
			({ payment }) => payment,
			async (step, { payment, kept }, { owner, product }) => {
				if (product.kind !== "pack" || payment.status !== "succeeded") return;
				const left = Math.round(product.credits * kept);
				await bringPack(step, owner, id, product, left);
			},
		);
		const ofPlans = await this.#invoicesPaidBy(id);
		for (const invoice of ofPlans) await this.#invoice(invoice);
		if (ofPlans.length && (await this.#keptShare(id)) === 0)
			for (const invoice of ofPlans) await this.#endPlan(invoice, true);
	}

	/** Whose bank takes the money for a plan back has no plan. */
	async #dispute(dispute: string): Promise<void> {
		const { status, payment_intent } =
			await this.service.disputes.retrieve(dispute);
		const id = idOf(payment_intent);
		await this.#payment(id);
		if (!id || !takenBack.test(status)) return;
		for (const invoice of await this.#invoicesPaidBy(id))
			await this.#endPlan(invoice);
	}

	/** Ends what was paid with an invoice whose money has gone back, so that it isn't charged again. */
	async #endPlan(invoice: string, onlyIfLast = false): Promise<void> {
		const { parent } = await this.service.invoices.retrieve(invoice);
		const plan = parent?.subscription_details;
		const id = idOf(plan?.subscription);
		if (!id || !purchaseIn(plan?.metadata)) return;
		const { status, latest_invoice } =
			await this.service.subscriptions.retrieve(id);
		if (status === "canceled") return;
		if (onlyIfLast && idOf(latest_invoice) !== invoice) return;
		await this.service.subscriptions.cancel(id);
		await this.subscription(id);
	}

	async #invoicesPaidBy(payment_intent: string): Promise<string[]> {
		const { data } = await this.service.invoicePayments.list({
			payment: { type: "payment_intent", payment_intent },
		});
		return data.flatMap(({ invoice }) => idOf(invoice) ?? []);
	}

	/** How much of a payment has not gone back. */
	async #keptShare(id: string | undefined): Promise<number> {
		if (!id) return 1;
		const { latest_charge: charge } =
			await this.service.paymentIntents.retrieve(id, {
				expand: ["latest_charge"],
			});
		if (!charge || typeof charge === "string") return 1;
		const disputes = charge.disputed
			? (await this.service.disputes.list({ payment_intent: id })).data
			: [];
		if (disputes.some(({ status }) => takenBack.test(status))) return 0;
		if (!charge.amount_refunded) return 1;
		// Some come back days later: the bank could not pay them out.
		const refunds = await this.service.refunds.list({
			payment_intent: id,
			limit: 100,
		});
		const gone = refunds.data
			.filter(({ status }) => status !== "failed" && status !== "canceled")
			.reduce((sum, { amount }) => sum + amount, 0);
		return 1 - gone / charge.amount;
	}

	/**
	 * Books how something stands at the service, unless it was asked again meanwhile.
	 * Answers whose it is; nothing when it was not sold here, or to an account that has ended.
	 */
	async #book<Found>(
		subject: string,
		ask: () => Promise<Found>,
		soldIn: (found: Found) => Sold,
		book: (step: Database, found: Found, purchase: Purchase) => Promise<void>,
	): Promise<string | undefined> {
		const { rows } = await sql<{
			number: string;
		}>`select nextval('looking') as number`.execute(this.database);
		const number = rows[0]?.number ?? "";
		const found = await ask();
		const sold = soldIn(found);
		const id = purchaseIn(sold.metadata);
		if (!id) return undefined;
		const purchase =
			(await this.#purchase(id)) ?? (await this.#bringBack(id, sold));
		if (!purchase) return undefined;
		const { owner } = purchase;
		try {
			await this.database.transaction().execute(async (step) => {
				await holdAccounts(step, owner);
				const isNews = await step
					.insertInto("looks")
					.values({ subject, owner, number })
					.onConflict((conflict) =>
						conflict
							.column("subject")
							.doUpdateSet({ number })
							.where("looks.number", "<", number),
					)
					.returning("subject")
					.executeTakeFirst();
				if (isNews) await book(step, found, purchase);
			});
			return owner;
		} catch (error) {
			if (hasNoAccount(error)) return undefined;
			throw error;
		}
	}

	#purchase(id: string): Promise<Purchase | undefined> {
		return this.database
			.selectFrom("purchases")
			.innerJoin("user", "user.id", "purchases.owner")
			.selectAll("purchases")
			.select("user.email")
			.where("purchases.id", "=", id)
			.executeTakeFirst();
	}

	/** One that this database has never seen: it was brought back from an older copy. */
	async #bringBack(
		id: string,
		{ metadata, customer }: Sold,
	): Promise<Purchase | undefined> {
		const product = metadata?.product;
		const payer = idOf(customer);
		const owner = payer && (await this.#ownerOf(metadata?.owner, payer));
		if (!product || !owner) return undefined;
		await this.database
			.insertInto("purchases")
			.values({ id, owner, product })
			.onConflict((known) => known.doNothing())
			.execute();
		await this.database
			.insertInto("customers")
			.values({ id: payer, owner })
			.onConflict((known) => known.doNothing())
			.execute();
		return this.#purchase(id);
	}

	/** Who has paid, maybe with a new account for the same address; nobody whose account has ended. */
	async #ownerOf(
		account: string | undefined,
		customer: string,
	): Promise<string | undefined> {
		const payer = await this.service.customers
			.retrieve(customer)
			.catch((error) => {
				if (!isMissing(error)) throw error;
			});
		if (!payer || payer.deleted) return undefined;
		const accounts = await this.database
			.selectFrom("user")
			.select("id")
			.where(({ eb, or, and }) =>
				or([
					eb("id", "=", account ?? ""),
					and([
						eb("email", "=", payer.email ?? ""),
						eb("emailVerified", "=", true),
					]),
				]),
			)
			.execute();
		return (accounts.find(({ id }) => id === account) ?? accounts[0])?.id;
	}
}

const idOf = (
	named: string | { id: string } | null | undefined,
): string | undefined => (typeof named === "string" ? named : named?.id);

/** Others may sell with the same keys. */
function purchaseIn(
	metadata: Stripe.Metadata | null | undefined,
): string | undefined {
	return z.uuid().safeParse(metadata?.purchase).data;
}
