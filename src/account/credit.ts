import { useEffect, useState } from "react";
import { creditKinds, type UserCredit } from "../../protocol/credits.ts";
import { callCloudFunction } from "../backend/callCloudFunction.ts";
import { readDocument, watchDocument } from "../backend/liveDocuments.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";

/** What the account has to spend, live while somebody looks at it; nothing until it is known. */
export function useCredit(): UserCredit | undefined {
	const [credit, setCredit] = useState<UserCredit>();
	useEffect(() => watchDocument("userCredit", setCredit), []);
	return credit;
}

export function balanceOf(credit: UserCredit): number {
	return creditKinds.reduce((sum, kind) => sum + credit[kind], 0);
}

/** The same, once. */
export const readCredit = () => readDocument("userCredit");

/** Fetches the gift for new accounts; false for who has had it. */
export async function claimWelcomeGift(): Promise<boolean> {
	const answer = await callCloudFunction("grant_welcome_credits", {});
	if (answer.granted)
		logAnalyticsEvent("signup_grant_done", { amount: answer.creditsEarned });
	return answer.granted;
}
