/*
 * Draws the store's part of the settings: a banner that offers credits for signing up, and list
 * rows for the plan, its purchase, the balance and invitations. What shows is worked out afresh at
 * each render from the account, the plan, the welcome gift and whether anything is sold. The plan
 * rows and the credit rows are decided apart from each other, so either group can stand alone.
 * While somebody is signed in, a watch on their plan document feeds the plan state that the rows
 * read. A tap only starts a flow that lives elsewhere.
 */
import { useEffect } from "react";
import { friendsTerms, welcomeGift } from "../account/accountFlow.ts";
import { balanceOf, useCredit } from "../account/credit.ts";
import { openSignInSheet } from "../account/signIn.tsx";
import {
	addressOfAccount,
	currentAccount,
} from "../backend/account/account.ts";
import { watchDocument } from "../backend/liveDocuments.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import { ListRow } from "../ui/components/ListRow.tsx";
import { Icon } from "../ui/icons/Icon.tsx";
import { processUi } from "../ui/process/processUi.ts";
import { navigateToRoute } from "../ui/routes/routes.tsx";
import { useNotifier } from "../ui/useNotifier.ts";
import { showCredits } from "./credits/showCredits.ts";
import { showPaywall } from "./paywall/showPaywall.tsx";
import { hasPremium, isSelling, knownPlan, notePlan } from "./plan/premium.ts";
import { restorePlan } from "./plan/restorePlan.ts";
import styles from "./StoreRows.module.css";

/** The settings' offer to whoever has no account yet, where one brings credits. */
export function RewardBanner() {
	useNotifier(currentAccount);
	const credits = welcomeGift();
	// A gift of 0 hides the banner as well as an address does, so the amount it shows is above
	// nothing.
	if (!credits || addressOfAccount()) return null;
	return (
		<button
			type="button"
			className={styles.banner}
			onClick={() => {
				logAnalyticsEvent("set_signup_tap");
				void openSignInSheet({ mode: "signUpRewarded" });
			}}
		>
			<span className={styles.amount}>
				<Icon name="lightning" size={26} />
				{credits}
			</span>
			<span>{appStrings.signUpRewardBanner}</span>
			<Icon name="chevronRight" size={20} />
		</button>
	);
}

/** The settings' rows for plans, credits and friends; none where nothing costs anything. */
export function StoreRows() {
	useNotifier(currentAccount);
	useNotifier(runtimeStore);
	// Kept as a boolean so that the watch below starts at signing in and is stopped at signing
	// out, not restarted by each render. What watchDocument returns serves as the effect's
	// cleanup.
	const isSignedIn = addressOfAccount() !== undefined;
	// Plans run on where nothing is sold any more.
	useEffect(
		() => (isSignedIn ? watchDocument("plan", notePlan) : undefined),
		[isSignedIn],
	);
	// Premium counts here only while something is sold, but a known plan gets its own row either
	// way. With selling off and no known plan, neither the plan row nor the upgrade rows appear.
	const isPro = isSelling() && hasPremium();
	return (
		<>
			{knownPlan() || isPro ? <OwnPlanRow /> : isSelling() && <UpgradeRows />}
			{welcomeGift() > 0 && <CreditRows />}
		</>
	);
}

function OwnPlanRow() {
	// Undefined when the row stands there for premium alone, without a known plan; the subtitle is
	// then left out.
	const isUnpaid = knownPlan()?.isUnpaid;
	return (
		<ListRow
			icon="creditCard"
			title={appStrings.subscription}
			subtitle={isUnpaid ? appStrings.paymentFailed : undefined}
			trailing={(hasPremium()
				? appStrings.proPlan
				: appStrings.freePlan
			).trim()}
			leads
			onClick={() =>
				processUi(async () => {
					// Loaded only at the tap, and inside processUi, so that it covers the loading
					// too.
					const { showManagePlan } = await import("./plan/ManagePlan.tsx");
					showManagePlan();
				})
			}
		/>
	);
}

function UpgradeRows() {
	return (
		<>
			<ListRow
				icon="crownA"
				title={appStrings.freePlan}
				subtitle={appStrings.upgradeToProNow}
				leads
				onClick={() =>
					processUi(() => showPaywall("plc_subscribe", "settings"))
				}
			/>
			<ListRow
				icon="restore"
				title={appStrings.restorePurchases}
				onClick={() => {
					// Logged before the work begins, so a restore that fails is counted as well.
					logAnalyticsEvent("set_restore_tap");
					void processUi(restorePlan);
				}}
			/>
		</>
	);
}

function CreditRows() {
	// Empty until the credit is known: the balance row waits for it, while the invitation row
	// below needs only the terms and shows at once.
	const credit = useCredit();
	return (
		<>
			{credit && (
				<ListRow
					icon="lightning"
					title={appStrings.creditBalance({ credits: balanceOf(credit) })}
					leads
					onClick={showCredits}
				/>
			)}
			<ListRow
				icon="promo"
				title={appStrings.inviteFriends}
				subtitle={appStrings.referralRewardPerFriend({
					credits: friendsTerms().creditsForInviting,
				})}
				leads
				onClick={() => {
					logAnalyticsEvent("set_invite_tap");
					void navigateToRoute("page_referral_status");
				}}
			/>
		</>
	);
}
