import type { CreditChange } from "../../../protocol/credits.ts";
import { welcomeGift } from "../../account/accountFlow.ts";
import { isSignedIn } from "../../backend/account/account.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { logWarning } from "../../platform/log/appLog.ts";

/**
 * What has changed the balance lately. Screens have it before they open: what comes later
 * moves what is about to be tapped.
 */
export async function readChanges(): Promise<readonly CreditChange[]> {
	if (!welcomeGift() || !isSignedIn()) return [];
	try {
		return (await callCloudFunction("credits_changes", {})).changes;
	} catch (error) {
		logWarning("Nobody knows what credits went for", error);
		return [];
	}
}
