/*
 * Builds the page on which users invite friends and redeem a friend's code. Whoever is signed out
 * gets a card that leads to signing in; whoever is signed in gets their code, loaded with their
 * credit, and a form for a friend's code until they have redeemed one. The steps beneath show to
 * both and take their numbers from the friends' terms. Cards pass no results to each other: they
 * change when the account or the shared credit does.
 */
import { useEffect, useState } from "react";
import { friendsTerms } from "../../account/accountFlow.ts";
import { readCredit, useCredit } from "../../account/credit.ts";
import { redeemReferral, tellOfGift } from "../../account/pendingInvitation.ts";
import { openSignInSheet } from "../../account/signIn.tsx";
import {
	currentAccount,
	seemsSignedIn,
} from "../../backend/account/account.ts";
import { LoadFailed } from "../../content/catalog/LoadFailed.tsx";
import { appName } from "../../l10n/appName.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../../ui/components/Button.tsx";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { TextField } from "../../ui/components/TextField.tsx";
import { processUi } from "../../ui/process/processUi.ts";
import { AppScreenScaffold } from "../../ui/screen/AppScreenScaffold.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { useNotifier } from "../../ui/useNotifier.ts";
import styles from "./InviteFriends.module.css";
import { shareInvitation } from "./shareInvitation.ts";

/** The user's code for friends, what both get for it, and a place for a friend's code. */
export default function InviteFriends() {
	// Renders the page again when the account changes, which is what swaps the sign-in card for
	// the code.
	useNotifier(currentAccount);
	useLogScreen("refer");
	// The first amount goes to the user who invites, the second to the friend who redeems; the
	// steps below show them in the opposite order.
	const { creditsForInviting, creditsForInvited } = friendsTerms();
	return (
		<AppScreenScaffold narrow bar={<TopBar title={appStrings.inviteFriends} />}>
			<div className={styles.page}>
				<p className={styles.intro}>
					{appStrings.inviteFriendsToCommunity({ appName })}
				</p>
				{seemsSignedIn() ? <OwnCode /> : <SignInCard />}
				<section className={styles.steps}>
					<h2>{appStrings.howItWorks}</h2>
					<ol>
						<li>
							<strong>{appStrings.shareYourLink}</strong>
						</li>
						<li>
							<strong>{appStrings.referralFriendsRedeem}</strong>
							{appStrings.referralFriendReward({ credits: creditsForInvited })}
						</li>
						<li>
							<strong>{appStrings.referralYouGetRewarded}</strong>
							{appStrings.referralRewardPerFriend({
								credits: creditsForInviting,
							})}
						</li>
					</ol>
				</section>
			</div>
		</AppScreenScaffold>
	);
}

/**
 * Needs no callback for success, since the page itself listens to the account.
 */
function SignInCard() {
	return (
		<section className={styles.card}>
			<p>{appStrings.signInForReferralCode}</p>
			<Button
				size="large"
				wide
				onClick={() => void openSignInSheet({ mode: "signUpRewarded" })}
			>
				{appStrings.signUpNow}
			</Button>
		</section>
	);
}

function OwnCode() {
	// The credit reaches this card through the hook; what readCredit returns in load is not used,
	// only its failure.
	const credit = useCredit();
	const [hasFailed, setFailed] = useState(false);
	const load = () => {
		// Cleared first, so that a retry shows the spinner again in place of the failure.
		setFailed(false);
		readCredit().catch(() => setFailed(true));
	};
	// Loads once when the card appears. A credit that is known already shows meanwhile, and stays
	// if this load fails, because the failure is looked at only while there is none.
	useEffect(load, []);
	if (!credit)
		return (
			<section className={styles.card}>
				{hasFailed ? <LoadFailed onRetry={load} /> : <Spinner />}
			</section>
		);
	return (
		<>
			<section className={styles.card}>
				<h2>{appStrings.yourReferralCode}</h2>
				<bdi className={styles.code}>{credit.referralCode}</bdi>
				<Button
					size="large"
					wide
					icon="shareButton"
					onClick={() => void processUi(() => shareInvitation(credit))}
				>
					{appStrings.shareYourLink}
				</Button>
				<p className={styles.friends}>
					{appStrings.totalFriends}
					<bdi>
						{credit.referralCount} / {friendsTerms().most}
					</bdi>
				</p>
			</section>
			{!credit.hasRedeemed && <RedeemCard />}
		</>
	);
}

/**
 * Stands below the code only while hasRedeemed is unset, so it goes once the credit says that a
 * code was redeemed.
 */
function RedeemCard() {
	const [code, setCode] = useState("");
	const [isBusy, setIsBusy] = useState(false);
	const redeem = async () => {
		setIsBusy(true);
		// Spaces around a pasted code are dropped, as in the button's check: " AB12 " is sent as
		// "AB12", and spaces alone keep the button disabled.
		const credits = await processUi(() => redeemReferral(code.trim()));
		// Ends the busy state before the gift is announced, so the button doesn't stay busy while
		// the user reads.
		setIsBusy(false);
		// No credits, no announcement: an empty result or 0 ends here quietly.
		if (credits) await tellOfGift(credits);
	};
	return (
		<form
			className={styles.card}
			onSubmit={(event) => {
				// Without this the browser would submit the form itself and load the page anew.
				// Being a form, it also takes the keyboard's Enter.
				event.preventDefault();
				void redeem();
			}}
		>
			<h2>{appStrings.redeemReferral}</h2>
			<TextField
				value={code}
				onChange={setCode}
				label={appStrings.enterReferralCode}
				autoCapitalize="characters"
				autoComplete="off"
				enterKeyHint="done"
			/>
			<Button
				type="submit"
				kind="tonal"
				tone="neutral"
				wide
				busy={isBusy}
				disabled={!code.trim()}
			>
				{appStrings.redeem}
			</Button>
		</form>
	);
}
