import type {
	PackProduct,
	PlanProduct,
	Product,
} from "../../protocol/store.ts";
import type { Caller } from "../accounts/accounts.ts";
import { bring } from "../credits/ledger.ts";
import type { Database } from "../database/database.ts";
import { digestOfAddress } from "../digest.ts";
import { tellChange } from "../documents/liveDocuments.ts";

const purchasePath = (id: string) => `purchases/${id}`;

/** False when it was over already. */
export async function endPurchase(
	step: Database,
	id: string,
	state: "done" | "over",
): Promise<boolean> {
	const changed = await step
		.updateTable("purchases")
		.set({ state })
		.where("id", "=", id)
		.where("state", "=", "open")
		.returning(tellChange(purchasePath(id)).as("told"))
		.executeTakeFirst();
	return Boolean(changed);
}

export function bringPack(
	step: Database,
	owner: string,
	request: string,
	{ id: subject }: PackProduct,
	credits: number,
): Promise<void> {
	const entry = { owner, reason: "pack", request, subject } as const;
	return bring(step, entry, "consumable", credits);
}

/** What comes with one time of a plan, or with its trial. */
export function bringPlan(
	step: Database,
	owner: string,
	request: string,
	{ id: subject }: PlanProduct,
	credits: number,
): Promise<void> {
	const entry = { owner, reason: "plan", request, subject } as const;
	return bring(step, entry, "subscription", credits);
}

/** False when the same person has begun another one, maybe while this one was being bought. */
export async function noteTrial(
	step: Database,
	email: string,
	purchase: string,
): Promise<boolean> {
	const address = digestOfAddress(email);
	const first = await step
		.insertInto("trials")
		.values({ address, purchase })
		.onConflict((known) => known.column("address").doUpdateSet({ address }))
		.returning("purchase")
		.executeTakeFirstOrThrow();
	return (first.purchase ?? purchase) === purchase;
}

/** What this person is offered: a trial comes once, whatever accounts they have. */
export async function offeredTo(
	database: Database,
	{ email }: Caller,
	products: Product[],
): Promise<Product[]> {
	const had = await database
		.selectFrom("trials")
		.select("address")
		.where("address", "=", digestOfAddress(email))
		.executeTakeFirst();
	return had
		? products.map((product) =>
				product.kind === "plan" ? { ...product, trial: null } : product,
			)
		: products;
}
