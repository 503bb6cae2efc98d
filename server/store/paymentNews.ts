import { type Selectable, sql } from "kysely";
import type Stripe from "stripe";
import { z } from "zod";
import { holdAccounts } from "../credits/ledger.ts";
import type { Database } from "../database/database.ts";
import { hasNoAccount } from "../database/hasNoAccount.ts";
import type { Tables } from "../database/tables.ts";
import { isOwed } from "./paymentService.ts";
import { tellPlan } from "./plans.ts";
import { bringPack, bringPlan, endPurchase, noteTrial } from "./purchases.ts";

type Purchase = Selectable<Tables["purchases"]> & { email: string };

/** Disputes in which the money has gone back, at least for now. */
const takenBack =
	/^(needs_response|under_review|appeal_needs_response|appeal_under_review|lost)$/;

/**
 * What the payment service tells of what people have paid. Its messages come late, twice
 * and in any order: each only says what to look at, and what is booked is how that stands now.
 */
export class PaymentNews {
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
		let isRunning = false;
		const owner = await this.#book(
			id,
			() => this.service.subscriptions.retrieve(id),
			({ metadata }) => metadata,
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
			({ invoice }) => invoice.parent?.subscription_details?.metadata,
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
			({ payment }) => payment.metadata,
			async (step, { payment, kept }, { owner, product }) => {
				if (product.kind !== "pack" || payment.status !== "succeeded") return;
				const left = Math.round(product.credits * kept);
				await bringPack(step, owner, id, product, left);
			},
		);
		for (const invoice of await this.#invoicesPaidBy(id))
			await this.#invoice(invoice);
	}

	/** Whose bank takes the money for a plan back has no plan. */
	async #dispute(dispute: string): Promise<void> {
		const { status, payment_intent } =
			await this.service.disputes.retrieve(dispute);
		const id = idOf(payment_intent);
		await this.#payment(id);
		if (!id || !takenBack.test(status)) return;
		const ofPlans = await this.#invoicesPaidBy(id);
		for (const invoice of ofPlans) {
			const { parent } = await this.service.invoices.retrieve(invoice);
			const plan = parent?.subscription_details;
			const subscription = idOf(plan?.subscription);
			if (!subscription || !purchaseIn(plan?.metadata)) continue;
			const { status } =
				await this.service.subscriptions.retrieve(subscription);
			if (status !== "canceled")
				await this.service.subscriptions.cancel(subscription);
		}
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
		metadataOf: (found: Found) => Stripe.Metadata | null | undefined,
		book: (step: Database, found: Found, purchase: Purchase) => Promise<void>,
	): Promise<string | undefined> {
		const { rows } = await sql<{
			number: string;
		}>`select nextval('looking') as number`.execute(this.database);
		const number = rows[0]?.number ?? "";
		const found = await ask();
		const id = purchaseIn(metadataOf(found));
		if (!id) return undefined;
		const purchase = await this.database
			.selectFrom("purchases")
			.innerJoin("user", "user.id", "purchases.owner")
			.selectAll("purchases")
			.select("user.email")
			.where("purchases.id", "=", id)
			.executeTakeFirst();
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
