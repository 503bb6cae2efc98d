import {
	type ReferralRefusal,
	referral,
	type UserCredit,
} from "../../protocol/credits.ts";
import { ensureSignedIn, isSignedIn } from "../backend/account/account.ts";
import {
	CloudFunctionException,
	callCloudFunction,
} from "../backend/callCloudFunction.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { showSuccessToast } from "../ui/overlay/toasts.ts";
import { useLayer } from "../ui/overlay/useLayer.ts";
import { processUi } from "../ui/process/processUi.ts";
import { UserMessageError } from "../ui/process/uiErrors.ts";
import styles from "./AccountPage.module.css";
import { AccountPage, MainButton } from "./AccountPage.tsx";
import { welcomeGift } from "./accountFlow.ts";
import { CreditBadge } from "./badges.tsx";
import { openSignInSheet } from "./SignUpPromptSheet.tsx";

const pendingKey = "referral:pendingCode";

/** Whoever opens a friend's link gets the friend's gift, once they have an account. */
export async function acceptInvitation(code: string): Promise<void> {
	// Where nothing costs anything there is nothing to give.
	if (!welcomeGift()) return;
	await runtimeStore.setStringPreference(pendingKey, code);
	logAnalyticsEvent("refer_dl_recv");
	await ensureSignedIn();
	if (!isSignedIn()) {
		const content = <InvitationPage />;
		const page = layers.show<boolean>({ kind: "screen", content });
		if (!(await page.closed)) return;
		await openSignInSheet({ mode: "signUpFreeCredits" });
	}
	await redeemPendingInvitation();
}

/** Uses the code of a friend's link that was opened before there was an account. */
export async function redeemPendingInvitation(): Promise<void> {
	const code = runtimeStore.getStringPreference(pendingKey);
	if (!code || !isSignedIn()) return;
	const credits = await processUi(() => redeemReferral(code));
	if (credits) void showSuccessToast(appStrings.creditsWon({ credits }));
}

async function redeemReferral(code: string): Promise<number> {
	try {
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

const refusals: Record<ReferralRefusal, () => string> = {
	cannotUseOwnReferralCode: () => appStrings.cannotUseOwnReferralCode,
	referralAlreadyRedeemed: () => appStrings.referralAlreadyRedeemed,
	referralCodeFormat: () => appStrings.referralCodeFormat,
	referralCodeLimitReached: () => appStrings.referralCodeLimitReached,
	referralCodeNotFound: () => appStrings.referralCodeNotFound,
};

/** Hands the user's own link to a friend. Call it straight from a tap. */
export async function shareInvitation({ referralCode }: UserCredit) {
	const url = `${location.origin}/?referral=${referralCode}`;
	const device: Partial<Navigator> = navigator;
	if (device.share) return navigator.share({ title: "Klipora", url });
	await navigator.clipboard.writeText(url);
	void showSuccessToast(appStrings.linkCopied);
}

function InvitationPage() {
	const { close } = useLayer<boolean>();
	const credits = referral.creditsForInvited;
	return (
		<AccountPage onClose={() => close(false)}>
			<CreditBadge text={appStrings.freeCreditsAmount({ credits })} />
			<h1>{appStrings.referralDialogTitle}</h1>
			<ol className={styles.steps}>
				<li>
					<strong>{appStrings.signUpFirst}</strong>
					{appStrings.signUpAndSignInToApp({ appName: "Klipora" })}
				</li>
				<li>
					<strong>{appStrings.youGetRewarded}</strong>
					{appStrings.referralDialogReward}
				</li>
			</ol>
			<MainButton onClick={() => close(true)}>
				{appStrings.signUpNow}
			</MainButton>
		</AccountPage>
	);
}
