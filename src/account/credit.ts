import { useEffect, useState } from "react";
import { creditKinds, type UserCredit } from "../../protocol/credits.ts";
import { currentAccount } from "../backend/account/account.ts";
import { callCloudFunction } from "../backend/callCloudFunction.ts";
import { readDocument, watchDocument } from "../backend/liveDocuments.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { userPreferences } from "../platform/preferences/stores.ts";
import { useValue } from "../ui/useNotifier.ts";

/** What the account has to spend, live while somebody looks at it; nothing until it is known. */
export function useCredit(): UserCredit | undefined {
	const account = useValue(currentAccount)?.id;
	const [known, setKnown] = useState<{ owner?: string; credit: UserCredit }>();
	useEffect(
		() =>
			watchDocument("userCredit", (credit) =>
				setKnown({ owner: currentAccount.value?.id, credit }),
			),
		[],
	);
	// Who had the phone before them is nobody's business.
	return known?.owner === account ? known?.credit : undefined;
}

export function balanceOf(credit: UserCredit): number {
	return creditKinds.reduce((sum, kind) => sum + credit[kind], 0);
}

/** The same, once. */
export const readCredit = () => readDocument("userCredit");

const waitingKey = "welcomeGiftPendingUid";

/** Whether the gift for this account was asked for, and no answer has come. */
export function isGiftWaiting(): boolean {
	const account = userPreferences.getStringPreference(waitingKey);
	return account !== undefined && account === currentAccount.value?.id;
}

/** Fetches the gift for new accounts; false for who has had it. */
export async function claimWelcomeGift(): Promise<boolean> {
	const account = currentAccount.value?.id;
	await userPreferences.setOrRemovePreference(waitingKey, account);
	const answer = await callCloudFunction("grant_welcome_credits", {});
	await userPreferences.removePreference(waitingKey);
	if (answer.granted)
		logAnalyticsEvent("signup_grant_done", { amount: answer.creditsEarned });
	return answer.granted;
}
