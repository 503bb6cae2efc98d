/*
 * Shows the current account and offers the actions that change it. The screen reads the account
 * through useValue, so it redraws when an action has replaced or removed it, and the actions hand
 * nothing back to the screen. Signing in or up by email goes through CredentialsDialog, which runs
 * the request itself and stays open while it fails. Signing out and deleting ask for a
 * confirmation first, and then run in processUi.
 */
import {
	currentAccount,
	deleteAccount,
	ensureSignedIn,
	signInWithEmailPassword,
	signInWithService,
	signOut,
	signUpWithEmail,
} from "../backend/account/account.ts";
import { remoteConfigBool } from "../backend/remoteConfig/remoteConfig.ts";
import { Button } from "../ui/components/Button.tsx";
import { IconButton } from "../ui/components/IconButton.tsx";
import { Icon } from "../ui/icons/Icon.tsx";
import { showAppDialog } from "../ui/overlay/dialogs.ts";
import { showTwoActionDialog } from "../ui/overlay/questions.tsx";
import { showSuccessToast } from "../ui/overlay/toasts.ts";
import { processUi } from "../ui/process/processUi.ts";
import { useValue } from "../ui/useNotifier.ts";
import page from "./ConsolePage.module.css";
import { ConsolePage } from "./ConsolePage.tsx";
import { type Credentials, CredentialsDialog } from "./CredentialsDialog.tsx";
import { copyText, shareText } from "./handOut.ts";
import { formatRelativeTime } from "./relativeTime.ts";

/** Every way into an account and out of it, and the account as the server knows it. */
export function AccountScreen() {
	const account = useValue(currentAccount);
	// Without an account the comparison is undefined === false, so this is false both for nobody
	// and for an anonymous user. The email buttons therefore stay enabled for an anonymous user,
	// while "Sign In Anonymously" needs no account at all.
	const isSignedIn = account?.isAnonymous === false;
	// The missing account has to be tested first: isSignedIn alone can't tell it from an anonymous
	// one.
	const [state, color] = !account
		? ["Not Signed In", "#cf6679"]
		: isSignedIn
			? ["Signed In", "#4caf50"]
			: ["Anonymous User", "#b0b0b0"];
	// Entries that come out empty are filtered away, so an account without a name gets no "Display
	// Name" line. The two Yes/No lines are strings in every case: with no account the text is
	// "Email Verified: No" and "Anonymous: No". The same text is shown on the card and shared,
	// there with the UID in front.
	const facts = [
		account?.email && `Email: ${account.email}`,
		account?.name && `Display Name: ${account.name}`,
		`Email Verified: ${account?.emailVerified ? "Yes" : "No"}`,
		`Anonymous: ${account?.isAnonymous ? "Yes" : "No"}`,
		account && `Created: ${formatRelativeTime(account.createdAt)}`,
		account && `Last Sign In: ${formatRelativeTime(account.signedInAt)}`,
	]
		.filter(Boolean)
		.join("\n");
	return (
		<ConsolePage title="Authentication">
			<div className={page.content}>
				<section className={`${page.card} ${page.padded}`}>
					<h2>User Status</h2>
					<p className={page.buttons} style={{ color }}>
						<Icon name={account ? "checkCircle" : "cancel"} size={20} />
						{state}
					</p>
				</section>
				<section className={`${page.card} ${page.padded}`}>
					<h2>User Information</h2>
					{account && (
						<div className={page.buttons} style={{ alignItems: "center" }}>
							<p className={page.value}>UID: {account.id}</p>
							<IconButton
								icon="copy"
								size={18}
								label="Copy"
								onClick={() => copyText(account.id)}
							/>
						</div>
					)}
					<p className={page.value}>{facts}</p>
					{account && (
						<Button
							icon="shareButton"
							onClick={() =>
								shareText("account.txt", `UID: ${account.id}\n${facts}`)
							}
						>
							Share
						</Button>
					)}
					{!account && (
						<p style={{ color: "var(--error)" }}>No user data available</p>
					)}
				</section>
				<section className={`${page.card} ${page.padded}`}>
					<h2>Quick Actions</h2>
					<Button
						wide
						icon="profile"
						disabled={!!account}
						onClick={() => processUi(ensureSignedIn)}
					>
						Sign In Anonymously
					</Button>
					{remoteConfigBool("is_google_signin") && (
						<Button
							wide
							icon="google"
							onClick={() => processUi(() => signInWithService("google"))}
						>
							Continue with Google
						</Button>
					)}
					{remoteConfigBool("is_facebook_signin") && (
						<Button
							wide
							icon="facebook"
							onClick={() => processUi(() => signInWithService("facebook"))}
						>
							Continue with Facebook
						</Button>
					)}
					<Button wide icon="email" disabled={isSignedIn} onClick={signIn}>
						Sign In with Email
					</Button>
					<Button wide icon="addPerson" disabled={isSignedIn} onClick={signUp}>
						Sign Up with Email
					</Button>
					<Button wide icon="logOut" disabled={!account} onClick={leave}>
						Sign Out
					</Button>
					<Button
						wide
						tone="danger"
						icon="deleteItem"
						disabled={!account}
						onClick={remove}
					>
						Delete Account
					</Button>
				</section>
			</div>
		</ConsolePage>
	);
}

/**
 * The promise of signInWithEmailPassword goes back to the dialog, which needs it to know whether
 * to close. Nothing follows here, since the new account shows up on the screen by itself.
 */
async function signIn(): Promise<void> {
	await showAppDialog(
		<CredentialsDialog
			title="Sign In with Email"
			action="Sign In"
			onSubmit={({ email, password }: Credentials) =>
				signInWithEmailPassword(email, password)
			}
		/>,
	);
}

/**
 * Works as signIn does, but asksName adds the name field, and the dialog's result is kept to tell
 * success from a cancelled form.
 */
async function signUp(): Promise<void> {
	const isDone = await showAppDialog<boolean>(
		<CredentialsDialog
			title="Sign Up with Email"
			action="Sign Up"
			asksName
			onSubmit={({ email, name, password }: Credentials) =>
				signUpWithEmail(email, name, password)
			}
		/>,
	);
	// The dialog gives true only after the sign-up has worked; Cancel closes it without a value,
	// and then no mail is announced. The toast is not waited for.
	if (isDone) void showSuccessToast("A link to confirm the address was mailed");
}

/**
 * The button is enabled for an anonymous account too, so the question comes up for that one as
 * well.
 */
async function leave(): Promise<void> {
	const isSure = await showTwoActionDialog({
		title: "Sign Out",
		message: "Sign out of this account on this device?",
		dismissLabel: "Cancel",
		confirmLabel: "Sign Out",
	});
	// signOut is handed over uncalled: processUi starts it, and only after the confirmation.
	if (isSure) await processUi(signOut);
}

/**
 * Asks in the same way as leave, with the danger flag set for the dialog. Any account can be
 * deleted here, an anonymous one included.
 */
async function remove(): Promise<void> {
	const isSure = await showTwoActionDialog({
		title: "Delete Account",
		message: "The account goes with all that the server keeps for it.",
		dismissLabel: "Cancel",
		confirmLabel: "Delete",
		danger: true,
	});
	// A dismissed question ends here, before anything has been sent.
	if (isSure) await processUi(deleteAccount);
}
