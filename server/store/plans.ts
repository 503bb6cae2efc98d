import { type Selectable, sql } from "kysely";
import type { Plan } from "../../protocol/store.ts";
import type { Database } from "../database/database.ts";
import type { Tables } from "../database/tables.ts";
import { tellChange } from "../documents/liveDocuments.ts";
import { dayMs } from "./planTime.ts";

export type PlanRow = Selectable<Tables["plans"]>;

export const planPath = (owner: string) => `plan/${owner}`;

/** So long it stays open after its time, for a payment that is still on its way. */
const graceMs = 3 * dayMs;

const openUntil = ({ isEnding, until }: PlanRow): Date =>
	isEnding ? until : new Date(until.getTime() + graceMs);

export const isOpen = (plan: PlanRow): boolean => openUntil(plan) > new Date();

/** The plan of an account that holds longest, if any does, or that still has to be paid or cancelled. */
export async function runningPlan(
	database: Database,
	owner: string,
): Promise<PlanRow | undefined> {
	const plans = await database
		.selectFrom("plans")
		.selectAll()
		.where("owner", "=", owner)
		.execute();
	return plans
		.filter((plan) => isOpen(plan) || !plan.isEnding)
		.sort((a, b) => openUntil(b).getTime() - openUntil(a).getTime())[0];
}

/** What its owner sees of it. */
export function describePlan(plan: PlanRow): Plan {
	const { product, isTrial, isEnding, isUnpaid, until, remindIn } = plan;
	return {
		product,
		state: isEnding ? "ending" : isTrial ? "trial" : "running",
		until: openUntil(plan).toISOString(),
		nextPayment: isEnding
			? null
			: { at: until.toISOString(), price: product.price },
		movesMoney: Boolean(plan.subscription),
		isUnpaid,
		isReminded: Boolean(remindIn),
	};
}

/** Part of a statement that changes a plan. */
export const tellPlan = tellChange(sql`'plan/' || plans.owner`).as("told");
