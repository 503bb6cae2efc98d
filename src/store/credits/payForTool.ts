import type { PaidTool } from "../../../protocol/store.ts";
import { welcomeGift } from "../../account/accountFlow.ts";
import { ensureSignedIn } from "../../backend/account/account.ts";
import {
	CloudFunctionException,
	callCloudFunction,
} from "../../backend/callCloudFunction.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { isSelling } from "../plan/premium.ts";
import { agreeToPay } from "./agreeToPrice.ts";
import { openPayment, type Payment } from "./openPayments.ts";

const nothing: Payment = { kept: () => {}, giveBack: () => {} };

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
