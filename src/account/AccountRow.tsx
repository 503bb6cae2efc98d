/*
 * Shows one row in the settings: the address of whoever is signed in, which opens a sheet to sign
 * out or delete the account, or else the way to sign in. The row follows the account and the
 * preferences, and hands the things paid for on to the deletion.
 */
import { useEffect } from "react";
import {
	addressOfAccount,
	currentAccount,
	signOut,
} from "../backend/account/account.ts";
import { remoteConfigBool } from "../backend/remoteConfig/remoteConfig.ts";
import { appStrings } from "../l10n/appStrings.ts";
// What it keeps goes with whoever signs out here.
import "../people/feedbackDraft.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { userPreferences } from "../platform/preferences/stores.ts";
import { ListRow } from "../ui/components/ListRow.tsx";
import { showSheet } from "../ui/overlay/dialogs.ts";
import { useLayer } from "../ui/overlay/useLayer.ts";
import { processUi } from "../ui/process/processUi.ts";
import { useNotifier, useValue } from "../ui/useNotifier.ts";
import {
	askToDeleteAccount,
	goOnDeleting,
	type PaidThings,
} from "./deletion.ts";
import { openSignInSheet, proveAddress } from "./signIn.tsx";
import { afterSigningIn } from "./wayBack.ts";

interface AccountRowProps {
	paidThings: PaidThings;
}

/** The settings' way to sign in, and for who has, to sign out. */
export function AccountRow({ paidThings }: AccountRowProps) {
	// Called for the redraw alone: the address below is read plainly and wouldn't announce a
	// change.
	useNotifier(currentAccount);
	useNotifier(userPreferences);
	// Set anew when the paid things change, so that a deletion taken up after signing in doesn't
	// work with old ones.
	useEffect(() => afterSigningIn(() => goOnDeleting(paidThings)), [paidThings]);
	const address = addressOfAccount();
	if (address)
		return (
			<ListRow
				icon="person"
				title={appStrings.account}
				subtitle={address}
				leads
				onClick={() =>
					void showSheet(<AccountSheet paidThings={paidThings} />, {
						label: appStrings.account,
					})
				}
			/>
		);
	// Comes after the signed-in case on purpose: with signing in switched off, people can still
	// sign out or delete their account.
	if (!remoteConfigBool("is_signin_active")) return null;
	return (
		<ListRow
			icon="person"
			title={appStrings.signIn}
			leads
			onClick={() => {
				logAnalyticsEvent("set_signin_tap");
				void openSignInSheet({ mode: "signUpRewarded" });
			}}
		/>
	);
}

function AccountSheet({ paidThings }: AccountRowProps) {
	const { close } = useLayer();
	// Undefined when there is no account, and then the row about the mail stays away, as only a
	// plain false shows it.
	const isVerified = useValue(currentAccount)?.emailVerified;
	return (
		<>
			{isVerified === false && (
				<ListRow
					icon="email"
					title={appStrings.sendAgain}
					subtitle={appStrings.verifyEmailQuestion}
					onClick={() => {
						// Here the sheet goes first; the two rows below close it only when their
						// work has ended.
						close();
						void proveAddress();
					}}
				/>
			)}
			<ListRow
				icon="logOut"
				title={appStrings.signOut}
				onClick={async () => {
					await processUi(signOut);
					close();
				}}
			/>
			<ListRow
				icon="deleteItem"
				title={appStrings.deleteAccount}
				danger
				onClick={async () => {
					await askToDeleteAccount(paidThings);
					close();
				}}
			/>
		</>
	);
}
