import type { PaidTool } from "../../../protocol/store.ts";
import { welcomeGift } from "../../account/accountFlow.ts";
import { ensureSignedIn } from "../../backend/account/account.ts";
import {
	CloudFunctionException,
	callCloudFunction,
} from "../../backend/callCloudFunction.ts";
import { remoteConfigBool } from "../../backend/remoteConfig/remoteConfig.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { isSelling } from "../plan/premium.ts";
import { agreeToPay } from "./agreeToPrice.ts";
import { openPayment, type Payment } from "./openPayments.ts";

const nothing: Payment = { kept: () => {}, giveBack: () => {} };

/** Whether what tools make may have its price, which only the server knows. */
export const mayCost = (): boolean =>
	welcomeGift() > 0 &&
	(isSelling() || remoteConfigBool("useCredits")) &&
	navigator.onLine;

/** What a tool costs whoever is signed in. */
export const priceOfTool = async (tool: PaidTool): Promise<number> =>
	(await callCloudFunction("credits_prices", {}))[tool];

/**
 * Pays for what a tool has made, where the operator wants credits for that; nothing when the
 * user doesn't want it for the price. The phone has done the work: whoever can't reach the
 * server keeps it all the same.
 */
export async function payForTool(
	tool: PaidTool,
	/** What stood beside the ✓ that the user has tapped. */
	seenPrice?: number,
): Promise<Payment | undefined> {
	try {
		await ensureSignedIn();
		const price = await agreeToPay(tool, () => priceOfTool(tool), seenPrice);
		if (!price) return price === undefined ? undefined : nothing;
		const request_id = crypto.randomUUID();
		const payment = await openPayment(request_id);
		try {
			await callCloudFunction("credits_spend", { request_id, tool });
		} catch (error) {
			// It may have arrived all the same.
			payment.giveBack();
			throw error;
		}
		return payment;
	} catch (error) {
		// Another phone has spent the last ones meanwhile.
		if (
			error instanceof CloudFunctionException &&
			error.code === "short-of-credits"
		)
			return payForTool(tool);
		logWarning("Nothing was paid for a tool", error);
		return nothing;
	}
}
