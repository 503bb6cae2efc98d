import type { PaidTool } from "../../protocol/store.ts";
import { welcomeGift } from "../account/accountFlow.ts";
import { ensureSignedIn } from "../backend/account/account.ts";
import { callCloudFunction } from "../backend/callCloudFunction.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { agreeToPay } from "./agreeToPrice.ts";
import { isSelling } from "./premium.ts";

/** What was paid for an edit; it comes back when the edit can't be kept. */
export interface Payment {
	giveBack(): void;
}

const nothing: Payment = { giveBack: () => {} };

/** Whether what tools make may have its price, which only the server knows. */
export const mayCost = (): boolean =>
	welcomeGift() > 0 && isSelling() && navigator.onLine;

/**
 * Pays for what a tool has made, where the operator wants credits for that; nothing when the
 * user doesn't want it for the price. The phone has done the work: whoever can't reach the
 * server keeps it all the same.
 */
export async function payForTool(tool: PaidTool): Promise<Payment | undefined> {
	try {
		await ensureSignedIn();
		const { [tool]: price } = await callCloudFunction("credits_prices", {});
		if (!price) return nothing;
		if (!(await agreeToPay(tool, price))) return undefined;
		const request_id = crypto.randomUUID();
		await callCloudFunction("credits_spend", { request_id, tool });
		return {
			giveBack: () => {
				callCloudFunction("credits_give_back", { request_id }).catch((error) =>
					logWarning("Credits are still out", error),
				);
			},
		};
	} catch (error) {
		logWarning("Nothing was paid for a tool", error);
		return nothing;
	}
}
