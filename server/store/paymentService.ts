import Stripe from "stripe";
import type { Price } from "../../protocol/store.ts";
import type { Caller } from "../accounts/accounts.ts";
import { CallError } from "../calls/callError.ts";
import type { Database } from "../database/database.ts";
import { logFault, sentenceOf } from "../outages.ts";
import type { PaymentKeys } from "../settings.ts";
import type { PlanRow } from "./plans.ts";
import { planRunsAlready, refusal } from "./refusal.ts";
import { nameOfProduct } from "./storeTexts.ts";
import type { Order, Till } from "./till.ts";

/** Where people land who have paid, or have not. */
export const wayBack = "/api/store/back";

/** These have no hundredths there, and those have thousandths. */
const withoutParts =
	/^(BIF|CLP|DJF|GNF|JPY|KMF|KRW|MGA|PYG|RWF|VND|VUV|XAF|XOF|XPF)$/;
const inThousandths = /^(BHD|JOD|KWD|OMR|TND)$/;

function smallestUnits({ amount, currency }: Price): number {
	if (withoutParts.test(currency)) return Math.round(amount);
	// It takes no thousandths that are not whole hundredths.
	if (inThousandths.test(currency)) return Math.round(amount * 100) * 10;
	return Math.round(amount * 100);
}

export function openService({ key, address }: PaymentKeys): Stripe {
	const { protocol, hostname, port } = new URL(address);
	return new Stripe(key, {
		protocol: protocol === "http:" ? "http" : "https",
		host: hostname,
		port: port || undefined,
		maxNetworkRetries: 2,
		timeout: 20_000,
		telemetry: false,
	});
}

/** Whether the time that runs is not paid. */
export const isOwed = (status: Stripe.Subscription.Status): boolean =>
	/^(past_due|unpaid|paused)$/.test(status);

/** People pay on a page of the payment service. What they have bought, only its messages tell. */
export class PaymentService implements Till {
	readonly movesMoney = true;

	constructor(
		private readonly database: Database,
		private readonly service: Stripe,
		/** Where people reach the app. */
		private readonly address: string,
		/** Something has changed about a plan there. */
		private readonly onChange: (subscription: string) => Promise<void>,
	) {}

	async sell(order: Order, caller: Caller): Promise<string> {
		const { id } = order;
		const customer = await this.#customerOf(caller);
		const session = await this.#answer(
			this.service.checkout.sessions.create(
				{ customer, ...this.#whatIsSold(order, caller.id) },
				// However often it is asked for, there is one.
				{ idempotencyKey: id },
			),
		);
		const page = session.url;
		const kept = await this.database
			.updateTable("purchases")
			.set({ page, session: session.id })
			.where("id", "=", id)
			.where("state", "=", "open")
			.returning("createdAt")
			.executeTakeFirst();
		if (!page || !kept) throw planRunsAlready();
		if (order.product.kind === "plan")
			await this.closePages(caller.id, kept.createdAt);
		return page;
	}

	/** Nobody shall pay two plans: the page that was opened last is the one that counts. */
	async closePages(owner: string, before = new Date()): Promise<void> {
		const open = await this.database
			.selectFrom("purchases")
			.select(["session", "product"])
			.where("owner", "=", owner)
			.where("state", "=", "open")
			.where("createdAt", "<", before)
			.execute();
		for (const { session, product } of open)
			if (session && product.kind === "plan")
				// One that was paid meanwhile can't be closed, which its own message tells.
				await this.service.checkout.sessions.expire(session).catch(() => {});
	}

	#whatIsSold(
		{ id, product, language, isReminded }: Order,
		owner: string,
	): Stripe.Checkout.SessionCreateParams {
		// The app is still open beside it.
		const back = this.#wayBackIn(language);
		// All that has to be known of it, should this database be lost.
		const metadata = { purchase: id, owner, product: JSON.stringify(product) };
		const price_data = {
			currency: product.price.currency.toLowerCase(),
			unit_amount: smallestUnits(product.price),
			product_data: { name: nameOfProduct(product, language) },
		};
		const pages = { metadata, success_url: back, cancel_url: back };
		if (product.kind === "pack")
			return {
				...pages,
				mode: "payment",
				line_items: [{ quantity: 1, price_data }],
				payment_intent_data: { metadata },
			};
		const recurring = { interval: product.every };
		return {
			...pages,
			mode: "subscription",
			line_items: [{ quantity: 1, price_data: { ...price_data, recurring } }],
			subscription_data: {
				metadata: isReminded ? { ...metadata, remindIn: language } : metadata,
				trial_period_days: product.trial?.days,
			},
		};
	}

	async setEnding({ subscription }: PlanRow, isEnding: boolean): Promise<void> {
		if (!subscription) return;
		const isKnown = await this.#answer(
			this.#tellEnding(subscription, isEnding).then(() => true, falseIfMissing),
		);
		// Nobody shall wait for a message to see that they have cancelled.
		await this.#answer(this.onChange(subscription));
		if (!isKnown && !isEnding)
			throw refusal("terms-changed", "It has to be bought anew");
	}

	async #tellEnding(subscription: string, isEnding: boolean): Promise<void> {
		const { subscriptions } = this.service;
		const { status } = await subscriptions.retrieve(subscription);
		if (status === "canceled") return;
		// There is no time left that is paid.
		if (isEnding && isOwed(status)) await subscriptions.cancel(subscription);
		else
			await subscriptions.update(subscription, {
				cancel_at_period_end: isEnding,
			});
	}

	async customerPage(caller: Caller, language: string): Promise<string | null> {
		const known = await this.#knownIn(await this.#customersOf(caller.id));
		if (!known) return null;
		const { url } = await this.#answer(
			this.service.billingPortal.sessions.create({
				customer: known,
				return_url: this.#wayBackIn(language),
			}),
		);
		return url;
	}

	/** Has the service forget those whose accounts have ended, which ends their plans there, too. */
	async forgetPeople(): Promise<void> {
		const gone = await this.database
			.selectFrom("customers")
			.select("id")
			.where("owner", "is", null)
			.execute();
		for (const { id } of gone)
			try {
				await this.service.customers.del(id).catch(falseIfMissing);
				await this.database
					.deleteFrom("customers")
					.where("id", "=", id)
					.execute();
			} catch (error) {
				// The others don't pay on for that.
				logFault("The payment service forgets nobody:", error);
			}
	}

	#wayBackIn(language: string): string {
		return new URL(`${wayBack}?${language}`, this.address).href;
	}

	async #customersOf(owner: string): Promise<string[]> {
		const rows = await this.database
			.selectFrom("customers")
			.select("id")
			.where("owner", "=", owner)
			.orderBy("id")
			.execute();
		return rows.map(({ id }) => id);
	}

	/** The first that the service still knows: it may have been emptied, or be another one. */
	async #knownIn(customers: string[]): Promise<string | undefined> {
		for (const id of customers) {
			const asked = this.service.customers.retrieve(id).catch(falseIfMissing);
			const found = await this.#answer(asked);
			if (found && !found.deleted) return id;
		}
		return undefined;
	}

	async #customerOf({ id: owner, email }: Caller): Promise<string> {
		const before = await this.#customersOf(owner);
		const known = await this.#knownIn(before);
		if (known) return known;
		const { id } = await this.#answer(
			this.service.customers.create(
				{ email },
				{ idempotencyKey: ["customer", owner, ...before].join(" ") },
			),
		);
		await this.database
			.insertInto("customers")
			.values({ id, owner })
			.onConflict((conflict) => conflict.doNothing())
			.execute();
		return id;
	}

	async #answer<Answer>(asked: Promise<Answer>): Promise<Answer> {
		return asked.catch((error) => {
			console.error(`The payment service refused: ${sentenceOf(error)}`);
			throw new CallError(503, "unavailable", "Nobody can pay now");
		});
	}
}

/** It could not be asked, or did not take what it was asked. */
export const isServiceFault = (error: unknown): boolean =>
	error instanceof Stripe.errors.StripeError;

export const isMissing = (error: unknown): boolean =>
	error instanceof Stripe.errors.StripeError &&
	error.code === "resource_missing";

/** Answers false for what the service doesn't know (any more). */
function falseIfMissing(error: unknown): false {
	if (isMissing(error)) return false;
	throw error;
}
