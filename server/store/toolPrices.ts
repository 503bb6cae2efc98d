/*
 * Charges credits for tools and calls such a charge off again. Prices come from the shelf, or are
 * 0 where the owner needn't pay; the ledger then books them under the app's request id, by which a
 * later call names the same charge.
 */
import type { PaidTool } from "../../protocol/store.ts";
import { callOff, type Entry, take } from "../credits/ledger.ts";
import type { Database } from "../database/database.ts";
import type { Room } from "../rooms.ts";
import { refusal } from "./refusal.ts";
import type { Shelf } from "./shelf.ts";
import type { Store } from "./store.ts";

/** The tools that are paid with ✓, when their edit is kept. */
export class ToolPrices implements Room {
	constructor(
		private readonly database: Database,
		private readonly shelf: Shelf,
		private readonly store: Store,
	) {}

	readonly answers = {
		credits_prices: async (_, { id }) => this.#pricesFor(id),
		credits_spend: async ({ request_id, tool }, { id }) => {
			// The price is worked out here, not taken from the call.
			const { [tool]: price } = await this.#pricesFor(id);
			const isPaid = await this.database
				.transaction()
				.execute((step) => take(step, entryOf(id, request_id, tool), price));
			if (!isPaid) throw refusal("short-of-credits", "There are too few");
			return { spent: price };
		},
		credits_give_back: async ({ request_id }, { id }) => {
			// This call names no tool, so the subject is null; owner, reason and request have to
			// identify the entry.
			await this.database
				.transaction()
				.execute((step) => callOff(step, entryOf(id, request_id, null)));
			return {};
		},
	} satisfies Room["answers"];

	async #pricesFor(owner: string): Promise<Record<PaidTool, number>> {
		const { tools, plansPayForTools } = await this.shelf.read();
		// Premium is asked for only if plans pay for tools; otherwise its owners pay as well.
		const isFree =
			!this.shelf.hasCredits ||
			(plansPayForTools && (await this.store.hasPremium(owner)));
		return isFree ? { eraser: 0, textEraser: 0, cut: 0, move: 0 } : tools;
	}
}

const entryOf = (
	owner: string,
	request: string,
	subject: PaidTool | null,
): Entry => ({ owner, reason: "tool", request, subject });
