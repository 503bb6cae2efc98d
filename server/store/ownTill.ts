/*
 * Books purchases of packs and plans straight into the database, with no payment service asked. A
 * sale ends the purchase and brings the credits or the plan in one transaction, after
 * holdAccounts. From then on keepTime has to be called again and again: it picks the plans whose
 * time is over and hands each to the renewal, which either deletes it or books its next periods.
 * The plans it keeps are those whose subscription is null.
 */
import { sql } from "kysely";
import type { PlanProduct } from "../../protocol/store.ts";
import type { Caller } from "../accounts/accounts.ts";
import { holdAccounts } from "../credits/ledger.ts";
import type { Database } from "../database/database.ts";
import { type PlanRow, runningPlan, tellPlan } from "./plans.ts";
import { dayMs, later } from "./planTime.ts";
import { bringPack, bringPlan, endPurchase, noteTrial } from "./purchases.ts";
import { planRunsAlready, refusal } from "./refusal.ts";
import type { Order, Till } from "./till.ts";

/** Sells without any money, for who tries that out: all else is as if people had paid. */
export class OwnTill implements Till {
	readonly movesMoney = false;

	constructor(
		private readonly database: Database,
		/** It sells nothing any more, and the plans that nobody pays end with their time. */
		private readonly isClosed = false,
	) {}

	async sell(order: Order, caller: Caller): Promise<null> {
		if (this.isClosed) throw refusal("terms-changed", "Nothing is for sale");
		const { id, product } = order;
		const isSold = await this.database.transaction().execute(async (step) => {
			await holdAccounts(step, caller.id);
			const isPlan = product.kind === "plan";
			// Two phones may buy at once.
			const isFree = !isPlan || !(await runningPlan(step, caller.id));
			const isNew = await endPurchase(step, id, isFree ? "done" : "over");
			// An order that was ended before brings nothing a second time; for a pack it still
			// counts as sold.
			if (!isNew || !isFree) return isFree;
			if (isPlan) await this.#beginPlan(step, order, product, caller);
			else await bringPack(step, caller.id, id, product, product.credits);
			return true;
		});
		// Thrown only after the transaction, as an error inside would roll back the purchase's
		// "over".
		if (!isSold) throw planRunsAlready();
		return null;
	}

	async #beginPlan(
		step: Database,
		{ id, language, isReminded }: Order,
		product: PlanProduct,
		caller: Caller,
	): Promise<void> {
		const { trial, every } = product;
		// This throw is inside the caller's transaction, so the purchase doesn't stay "done"
		// without a plan.
		if (trial && !(await noteTrial(step, caller.email, id)))
			throw refusal("terms-changed", "There was a trial already");
		// With a trial of 14 days, periods is 0 and paidFrom lies 14 days ahead; without one,
		// periods is 1 and paidFrom is now.
		const periods = trial ? 0 : 1;
		const paidFrom = new Date(Date.now() + (trial?.days ?? 0) * dayMs);
		await step
			.insertInto("plans")
			.values({
				id,
				owner: caller.id,
				product: JSON.stringify(product),
				isTrial: Boolean(trial),
				paidFrom,
				periods,
				until: later(paidFrom, every, periods),
				remindIn: isReminded ? language : null,
			})
			.returning(tellPlan)
			.execute();
		await this.#bringCredits(step, caller.id, id, product, periods);
	}

	#bringCredits(
		step: Database,
		owner: string,
		id: string,
		product: PlanProduct,
		periods: number,
	): Promise<void> {
		const credits = periods ? product.credits : (product.trial?.credits ?? 0);
		// The number of the period is part of the key: "<id>/0" is the trial, "<id>/1" the first
		// paid time, so each is booked under its own name.
		return bringPlan(step, owner, `${id}/${periods}`, product, credits);
	}

	async setEnding({ id }: PlanRow, isEnding: boolean): Promise<void> {
		if (this.isClosed && !isEnding)
			throw refusal("terms-changed", "It has to be bought anew");
		await this.database
			.updateTable("plans")
			.set({ isEnding })
			.where("id", "=", id)
			.returning(tellPlan)
			.execute();
	}

	async customerPage(): Promise<null> {
		return null;
	}

	/** Ends plans and begins their next time, also what was missed while no server ran. */
	async keepTime(): Promise<void> {
		// Comes before the search for due plans, so that those already due end in this same run
		// instead of being renewed.
		if (this.isClosed)
			await this.database
				.updateTable("plans")
				.set({ isEnding: true })
				.where("subscription", "is", null)
				.where("isEnding", "=", false)
				.returning(tellPlan)
				.execute();
		const due = await this.database
			.selectFrom("plans")
			.select(["id", "owner"])
			.where("subscription", "is", null)
			.where("until", "<=", sql<Date>`now()`)
			.execute();
		for (const { id, owner } of due)
			await this.database.transaction().execute(async (step) => {
				await holdAccounts(step, owner);
				// Read anew inside the transaction, because the plan may have changed or gone
				// since the list was made.
				const plan = await step
					.selectFrom("plans")
					.selectAll()
					.where("id", "=", id)
					.forUpdate()
					.executeTakeFirst();
				if (plan) await this.#renew(step, plan);
			});
	}

	async #renew(step: Database, plan: PlanRow): Promise<void> {
		const { id, owner, product, isEnding, paidFrom } = plan;
		if (isEnding) {
			await step
				.deleteFrom("plans")
				.where("id", "=", id)
				.returning(tellPlan)
				.execute();
			return;
		}
		let { until, periods } = plan;
		// One round for each period missed: if periods was 1 and two ends have passed, it books 2
		// and 3 and stops once until lies ahead.
		while (until <= new Date()) {
			// Counted from paidFrom, not from the last until, so that a shift in one period isn't
			// carried into the next.
			until = later(paidFrom, product.every, ++periods);
			await this.#bringCredits(step, owner, id, product, periods);
		}
		await step
			.updateTable("plans")
			.set({ until, periods, isTrial: false })
			.where("id", "=", id)
			.returning(tellPlan)
			.execute();
	}
}
