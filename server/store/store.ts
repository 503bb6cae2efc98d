/*
 * Sells plans and credits and keeps what was bought. A purchase is checked against the terms its
 * buyer saw, written down as a row in a transaction, and then handed to a till that answers the
 * page where it is paid. That till belongs to the payment service where the settings have its
 * keys, and is the server's own otherwise. Other code asks here whether an account has premium and
 * what a job costs. A round of upkeep runs at the start, each minute, and when deleted() is
 * called.
 */
import { existsSync } from "node:fs";
import { join } from "node:path";
import { sql } from "kysely";
import type { CheckedData } from "../../protocol/calls.ts";
import { creditsFor, type JobRoute } from "../../protocol/jobs.ts";
import type { RemoteConfigValues } from "../../protocol/remoteConfig.ts";
import type { Paywall, Product, Purchase } from "../../protocol/store.ts";
import type { Caller } from "../accounts/accounts.ts";
import { CallError } from "../calls/callError.ts";
import { holdAccounts } from "../credits/ledger.ts";
import type { Database } from "../database/database.ts";
import type { LiveDocument } from "../documents/liveDocuments.ts";
import type { SendMail } from "../mail/sendMail.ts";
import { logFault } from "../outages.ts";
import type { Room } from "../rooms.ts";
import type { Settings } from "../settings.ts";
import { uuid } from "../uuid.ts";
import { OwnTill } from "./ownTill.ts";
import type { Payments } from "./payments.ts";
import {
	describePlan,
	isOpen as isStillOpen,
	type PlanRow,
	planPath,
	runningPlan,
	tellPlan,
} from "./plans.ts";
import { offeredTo } from "./purchases.ts";
import { planRunsAlready, refusal } from "./refusal.ts";
import { remindOfTrials } from "./remindOfTrials.ts";
import type { Shelf } from "./shelf.ts";
import type { Till } from "./till.ts";

/**
 * Anchored at both ends, so only a whole path with one id fits; the group hands out that id.
 */
const purchasePath = new RegExp(`^purchases/(${uuid})$`);

/** What people can buy, and what they have bought. */
export class Store implements Room {
	/**
	 * Needed beside the payment service too: plans without a subscription end and resume through
	 * it, and its own upkeep runs in each round.
	 */
	readonly #ownTill: OwnTill;
	/**
	 * Without unref() this timer alone would keep the process from ending.
	 */
	readonly #clock = setInterval(() => this.#keepTime(), 60_000).unref();

	private constructor(
		private readonly database: Database,
		private readonly shelf: Shelf,
		private readonly settings: Settings,
		private readonly sendMail: SendMail,
		private readonly payments?: Payments,
	) {
		// The own till is closed as soon as there are payments, even if triesTill is set; without
		// payments, triesTill alone decides.
		const isClosed = Boolean(payments) || !settings.triesTill;
		this.#ownTill = new OwnTill(database, isClosed);
		// The first round starts now rather than after a minute. It has to come after the own till
		// is made, because #keepTime reads #till before its first await.
		void this.#keepTime();
	}

	/**
	 * A constructor can't await, so the optional import of the payments happens here, before the
	 * store is built.
	 */
	static async open(
		database: Database,
		shelf: Shelf,
		settings: Settings,
		sendMail: SendMail,
	): Promise<Store> {
		const { payments: keys, address } = settings;
		// Most servers have no use for all that belongs to it.
		const { Payments } = keys ? await import("./payments.ts") : {};
		// Without keys there is no class to build from either, and payments stays undefined. The
		// rest of the store tests for that with "?.".
		const payments = Payments && keys && new Payments(database, keys, address);
		return new Store(database, shelf, settings, sendMail, payments);
	}

	/**
	 * The till for new purchases and the customer page. #setEnding chooses by the plan instead.
	 */
	get #till(): Till {
		return this.payments?.till ?? this.#ownTill;
	}

	get addresses(): Room["addresses"] {
		return this.payments?.addresses;
	}

	readonly answers = {
		store_paywall: async ({ placement }, caller) =>
			this.#paywall(placement, caller),
		store_buy: async (order, caller) => ({
			page: await this.#buy(order, caller),
		}),
		store_customer_page: async ({ language }, caller) => ({
			page: await this.#till.customerPage(caller, language),
		}),
		store_restore: async (_, { email, isVerified, isGuest }) => {
			// The search goes by mail address, so it runs only for a verified one. Others get the
			// same empty answer, not an error.
			if (isVerified && !isGuest) await this.payments?.findAgain(email);
			return {};
		},
		plan_cancel: async (_, caller) => {
			await this.#setEnding(caller, true);
			return {};
		},
		plan_resume: async (_, caller) => {
			await this.#setEnding(caller, false);
			return {};
		},
		plan_remind: async ({ remind, language }, caller) => {
			// Throws when no plan runs, so the update below has an id to work on.
			const { id } = await this.#planOf(caller);
			// One column holds both answers: the language means that a reminder is wanted, null
			// that it isn't.
			await this.database
				.updateTable("plans")
				.set({ remindIn: remind ? language : null })
				.where("id", "=", id)
				.returning(tellPlan)
				.execute();
			return {};
		},
	} satisfies Room["answers"];

	/**
	 * The owner comes from the caller, not from the path. Undefined means that the path names
	 * nothing of this store.
	 */
	documentFor({ id }: Caller, path: string): LiveDocument | undefined {
		if (path === "plan")
			return {
				path: planPath(id),
				read: async () => {
					const plan = await runningPlan(this.database, id);
					return plan && describePlan(plan);
				},
			};
		// A path that doesn't fit gives null, which the empty list turns into an undefined id.
		const [, purchase] = purchasePath.exec(path) ?? [];
		if (!purchase) return undefined;
		return {
			path,
			read: () => this.#purchase(id, purchase),
			// Only "open" can still change. A purchase that isn't found counts as last too, since
			// undefined differs from "open".
			isLast: (found) => (found as Purchase | null)?.state !== "open",
		};
	}

	async config(): Promise<Partial<RemoteConfigValues>> {
		const { isOpen, plansPayForTools, jobs, friends } = await this.shelf.read();
		return {
			iapActive: isOpen,
			useCredits: !plansPayForTools,
			job_prices: JSON.stringify(jobs),
			referralCreditsPerReferral: friends.creditsForInviting,
			referralCreditsPerReferee: friends.creditsForInvited,
			referralMaxRedemptions: friends.most,
		};
	}

	/** Whether what plans open is open to this account. */
	async hasPremium(owner: string): Promise<boolean> {
		const { isOpen } = await this.shelf.read();
		const plan = await runningPlan(this.database, owner);
		// While the shop is closed everybody has premium, with or without a plan. Once it is open,
		// a running plan is needed that still counts as open.
		return !isOpen || Boolean(plan && isStillOpen(plan));
	}

	/** What some work costs that has so many seconds to work on. */
	async priceOf(route: JobRoute, seconds: number): Promise<number> {
		// Where there are no credits, work is free, and the shelf isn't read.
		if (!this.shelf.hasCredits) return 0;
		const { jobs } = await this.shelf.read();
		return creditsFor(route, seconds, jobs);
	}

	async deleted(): Promise<void> {
		// Not awaited, so whoever reports the deletion doesn't wait for a whole round.
		void this.#keepTime();
	}

	async close(): Promise<void> {
		// Stops further rounds; one that is under way still runs to its end.
		clearInterval(this.#clock);
	}

	/** What happens without anybody asking for it. */
	async #keepTime(): Promise<void> {
		const { address } = this.settings;
		const { movesMoney } = this.#till;
		// Functions rather than promises, so that no duty starts before its turn.
		const duties = [
			() => remindOfTrials(this.database, this.sendMail, movesMoney, address),
			() => this.#ownTill.keepTime(),
			async () => this.payments?.till.forgetPeople(),
			async () => this.payments?.catchUp(),
			() => this.#tidy(),
		];
		// One after the other. A duty that fails is logged and the next still runs; the next round
		// tries it again.
		for (const duty of duties)
			await duty().catch((error) => logFault("Plans stand still:", error));
	}

	/** Forgets what nothing came of, and can't any more. */
	async #tidy(): Promise<void> {
		// Purchases that are done stay for good. Those open or over go after 30 days, and with
		// them what #buy could find again under their id.
		await this.database
			.deleteFrom("purchases")
			.where("state", "<>", "done")
			.where("createdAt", "<", sql<Date>`now() - interval '30 days'`)
			.execute();
		// Lines of zero add nothing to a sum of amounts, so a day is enough for them.
		await this.database
			.deleteFrom("creditLines")
			.where("amount", "=", 0)
			.where("bookedAt", "<", sql<Date>`now() - interval '1 day'`)
			.execute();
	}

	async #setEnding(caller: Caller, isEnding: boolean): Promise<void> {
		const plan = await this.#planOf(caller);
		// A plan with a subscription belongs to the payment service and must not fall back to the
		// own till: without keys it is refused with 503.
		const till = plan.subscription ? this.payments?.till : this.#ownTill;
		// Only who has the keys of the payment service can tell it.
		if (!till) throw new CallError(503, "unavailable", "Nobody can pay now");
		await till.setEnding(plan, isEnding);
	}

	async #paywall(placement: string, caller: Caller): Promise<Paywall> {
		const paywall = await this.shelf.paywall(placement);
		const products = await offeredTo(this.database, caller, paywall.products);
		// Looked up on the disk for each paywall, so a tour that is put there later shows without
		// a restart.
		const tour = join(this.settings.folder, "remote_ui", paywall.name);
		return {
			...paywall,
			products,
			hasTour: existsSync(tour),
			movesMoney: this.#till.movesMoney,
		};
	}

	async #purchase(owner: string, id: string): Promise<Purchase | undefined> {
		// The owner is part of the search, so another account's id reads like one that doesn't
		// exist.
		return this.database
			.selectFrom("purchases")
			.select(["product", "state"])
			.where("id", "=", id)
			.where("owner", "=", owner)
			.executeTakeFirst();
	}

	async #buy(
		order: CheckedData<"store_buy">,
		caller: Caller,
	): Promise<string | null> {
		if (caller.isGuest)
			throw refusal("permission-denied", "Guests sign in first");
		// The app chooses the id of the purchase. Sending the same order again therefore finds the
		// same row instead of buying twice.
		const { request_id: id, remind, language } = order;
		const known = await findOwn(this.database, id, caller);
		if (known?.state === "over")
			throw refusal("terms-changed", "This purchase is over");
		// It is theirs already, so there is no page to pay on.
		if (known?.state === "done") return null;
		// A page that was written down is given again, without asking the till for another.
		if (known?.page) return known.page;
		// A row without a page was begun but has none to show yet. It goes on with the product as
		// written down, even if the shelf has changed since.
		const product = known?.product ?? (await this.#begin(order, caller));
		return this.#till.sell(
			{ id, product, language, isReminded: remind },
			caller,
		);
	}

	async #begin(
		order: CheckedData<"store_buy">,
		caller: Caller,
	): Promise<Product> {
		const found = await this.shelf.find(order.product);
		return this.database.transaction().execute(async (step) => {
			// The account is held first, in the same transaction as the checks and the insert that
			// rest on it.
			await holdAccounts(step, caller.id);
			if (found?.kind === "plan" && (await runningPlan(step, caller.id)))
				throw planRunsAlready();
			// A product that isn't on the shelf becomes an empty list, then an undefined product,
			// and is refused below.
			const [product] = await offeredTo(step, caller, found ? [found] : []);
			// Credits, a plan without a trial and a missing product all count as 0 days.
			const days = (product?.kind === "plan" && product.trial?.days) || 0;
			const { amount, currency } = product?.price ?? {};
			// Price, currency and trial must be those the buyer saw. With 7 trial days in the
			// order and a trial no longer offered, 0 differs from 7 and the sale is refused. An
			// order without a currency is compared with the product's own, so that part passes.
			const isSeen =
				amount === order.price &&
				currency === (order.currency ?? currency) &&
				days === order.trial_days;
			if (!product || !isSeen)
				throw refusal("terms-changed", "It is not for sale on these terms");
			// The whole product is kept as JSON, so later changes to the shelf don't touch this
			// purchase. A row that already has the id stays as it is.
			await step
				.insertInto("purchases")
				.values({
					id: order.request_id,
					owner: caller.id,
					product: JSON.stringify(product),
				})
				.onConflict((conflict) => conflict.doNothing())
				.execute();
			// Asked for twice at once, it is what was written down first, at that price.
			return (
				(await findOwn(step, order.request_id, caller))?.product ?? product
			);
		});
	}

	async #planOf({ id }: Caller): Promise<PlanRow> {
		const plan = await runningPlan(this.database, id);
		if (!plan) throw new CallError(404, "not-found", "No plan runs");
		return plan;
	}
}

/** Whether others have a purchase with this id is not told. */
async function findOwn(database: Database, id: string, caller: Caller) {
	const known = await database
		.selectFrom("purchases")
		.select(["owner", "product", "state", "page"])
		.where("id", "=", id)
		.executeTakeFirst();
	// In #begin this also meets an id that another account took: the insert did nothing there, and
	// throwing here rolls the transaction back.
	if (known && known.owner !== caller.id)
		throw new CallError(404, "not-found", "Choose another id");
	// Undefined when there is no such row, which #buy takes for a new order.
	return known;
}
