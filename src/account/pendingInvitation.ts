import { type ReferralRefusal, referralCode } from "../../protocol/credits.ts";
import { isSignedIn } from "../backend/account/account.ts";
import {
	CloudFunctionException,
	callCloudFunction,
} from "../backend/callCloudFunction.ts";
import { appName } from "../l10n/appName.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import { showMessageDialog } from "../ui/overlay/questions.tsx";
import { processUi } from "../ui/process/processUi.ts";
import { UserMessageError } from "../ui/process/uiErrors.ts";

const pendingKey = "referral:pendingCode";

/** Keeps a friend's code until there is an account that can use it. */
export function keepInvitation(code: string): Promise<void> {
	return runtimeStore.setStringPreference(pendingKey, code);
}

/** Uses the code of a friend's link that was opened before there was an account. */
export async function redeemPendingInvitation(): Promise<void> {
	const code = runtimeStore.getStringPreference(pendingKey);
	if (!code || !isSignedIn()) return;
	const credits = await processUi(() => redeemReferral(code));
	if (credits) void tellOfGift(credits);
}

/** Uses a friend's code; answers what that brings. */
export async function redeemReferral(code: string): Promise<number> {
	try {
		// A link may have been cut off, or hold anything.
		if (!referralCode.test(code))
			throw new CloudFunctionException("This is no code", "referralCodeFormat");
		const answer = await callCloudFunction("referral_redeem", { code });
		await runtimeStore.removePreference(pendingKey);
		logAnalyticsEvent("refer_redeem_done");
		return answer.credits_earned;
	} catch (error) {
		logAnalyticsEvent("refer_redeem_fail");
		const refusal = error instanceof CloudFunctionException && error.code;
		if (!refusal || !Object.hasOwn(refusals, refusal)) throw error;
		// It would be refused at every start.
		await runtimeStore.removePreference(pendingKey);
		throw new UserMessageError(refusals[refusal as ReferralRefusal]());
	}
}

/** Stays until it was read: it is the friend's doing, and says how to do the same. */
export function tellOfGift(credits: number): Promise<void> {
	return showMessageDialog({
		title: appStrings.creditsWon({ credits }),
		message: appStrings.referralWelcomeReward({ credits, appName }),
	});
}

const refusals: Record<ReferralRefusal, () => string> = {
	cannotUseOwnReferralCode: () => appStrings.cannotUseOwnReferralCode,
	referralAlreadyRedeemed: () => appStrings.referralAlreadyRedeemed,
	referralCodeFormat: () => appStrings.referralCodeFormat,
	referralCodeLimitReached: () => appStrings.referralCodeLimitReached,
	referralCodeNotFound: () => appStrings.referralCodeNotFound,
};
