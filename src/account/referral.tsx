import { ensureSignedIn, isSignedIn } from "../backend/account/account.ts";
import { appName } from "../l10n/appName.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { showScreen } from "../ui/overlay/dialogs.ts";
import { useLayer } from "../ui/overlay/useLayer.ts";
import styles from "./AccountPage.module.css";
import { AccountPage, MainButton } from "./AccountPage.tsx";
import { friendsTerms, welcomeGift } from "./accountFlow.ts";
import { CreditBadge } from "./badges.tsx";
import {
	keepInvitation,
	redeemPendingInvitation,
} from "./pendingInvitation.ts";
import { openSignInSheet } from "./signIn.tsx";

/** Whoever opens a friend's link gets the friend's gift, once they have an account. */
export async function acceptInvitation(code: string): Promise<void> {
	// Where nothing costs anything there is nothing to give.
	if (!welcomeGift()) return;
	await keepInvitation(code);
	logAnalyticsEvent("refer_dl_recv");
	await ensureSignedIn();
	if (!isSignedIn()) {
		if (await showScreen<boolean>(<InvitationPage />))
			await openSignInSheet({ mode: "signUpRewarded" });
	} else await redeemPendingInvitation();
}

function InvitationPage() {
	const { close } = useLayer<boolean>();
	// The friend's gift comes on top of what every new account gets.
	const credits = welcomeGift() + friendsTerms().creditsForInvited;
	return (
		<AccountPage onClose={() => close(false)}>
			<CreditBadge text={appStrings.freeCreditsAmount({ credits })} />
			<h1>{appStrings.referralDialogTitle}</h1>
			<p>{appStrings.invitationAccepted}</p>
			<ol className={styles.steps}>
				<li>
					<strong>{appStrings.signUpFirst}</strong>
					{appStrings.signUpAndSignInToApp({ appName })}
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
