import {
	currentAccount,
	isSignedIn,
	newAccountMs,
	sendVerificationEmail,
} from "../backend/account/account.ts";
import { LoginRequiredError } from "../backend/account/accountErrors.ts";
import { appName } from "../l10n/appName.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { showScreen } from "../ui/overlay/dialogs.ts";
import { showErrorToast, showSuccessToast } from "../ui/overlay/toasts.ts";
import {
	addErrorReaction,
	processUi,
	succeeds,
} from "../ui/process/processUi.ts";
import {
	type AuthFlowMode,
	forgetPendingFlow,
	pendingFlow,
	pendingMail,
	welcomeGift,
} from "./accountFlow.ts";
import { claimWelcomeGift, isGiftWaiting } from "./credit.ts";
import { redeemPendingInvitation } from "./pendingInvitation.ts";
import type { SheetProps } from "./SignUpPromptSheet.tsx";
import { noteWaiting, whereItWaits } from "./waitingForSignIn.ts";
import { goOnSignedIn } from "./wayBack.ts";
import { welcomeBack } from "./welcomeBack.ts";

/** Lets the user sign in; true once somebody has, who then has all that was promised. */
export async function openSignInSheet(
	props: SheetProps = {},
): Promise<boolean> {
	const answer = showSheet(props);
	const isWaiting = props.start !== "done";
	const { isAgain } = props;
	if (isWaiting) noteWaiting(answer);
	const hasSignedIn = (await answer) ?? isSignedIn();
	forgetPendingFlow();
	if (!hasSignedIn) return false;
	if (isWaiting && (await receiveWelcomeGift())) tellOfWelcomeGift();
	else if (isWaiting && !isAgain) welcome();
	await redeemPendingInvitation();
	return true;
}

/** Its steps come with what home shows next. */
async function showSheet(props: SheetProps): Promise<boolean | undefined> {
	const code = await processUi(() => import("./SignUpPromptSheet.tsx"));
	if (!code) return false;
	return showScreen<boolean>(<code.SignUpPromptSheet {...props} />);
}

const tellOfWelcomeGift = () =>
	void showSuccessToast(
		appStrings.freeCreditsGranted({ credits: welcomeGift(), appName }),
	);

function welcome(): void {
	const { name, createdAt, signedInAt } = currentAccount.value ?? {};
	const isNew = Number(signedInAt) - Number(createdAt) < newAccountMs;
	void showSuccessToast(
		isNew ? appStrings.welcomeToApp({ appName }) : welcomeBack(name),
	);
}

/** Fetches what new accounts were promised, where the connection was lost before it came. */
export async function receiveWhatWaits(): Promise<void> {
	try {
		if (isGiftWaiting() && (await claimWelcomeGift())) tellOfWelcomeGift();
	} catch (error) {
		logWarning("The gift for the new account still waits", error);
	}
	await redeemPendingInvitation();
}

/**
 * After a phone has closed the app behind the user's mails: shows once more where the code
 * goes. Tells whether that was so.
 */
export async function resumeSigningIn(): Promise<boolean> {
	const sent = pendingMail();
	if (!sent || isSignedIn() || (await whereItWaits())) return false;
	const mode = pendingFlow();
	if (await openSignInSheet({ mode, start: "checkInbox", ...sent }))
		await goOnSignedIn();
	return true;
}

async function receiveWelcomeGift(): Promise<boolean> {
	return welcomeGift() > 0 && Boolean(await processUi(claimWelcomeGift));
}

let asking: Promise<boolean> | undefined;

/** Several may need the account at once: the user is asked once. */
addErrorReaction((error) => {
	if (!(error instanceof LoginRequiredError)) return undefined;
	if (!asking) {
		void showErrorToast(error.message);
		asking = openSignInSheet({ isAgain: true }).finally(() => {
			asking = undefined;
		});
	}
	return asking;
});

/** Greets whom a mailed link or another service has brought back, signed in, with the gift for new accounts. */
export async function finishSigningIn(
	flow: AuthFlowMode,
	isNewAccount: boolean,
): Promise<void> {
	const isProven = currentAccount.value?.emailVerified !== false;
	if (isNewAccount && welcomeGift() > 0 && !isProven) await askForProof();
	const hasGift = await receiveWelcomeGift();
	const promised = flow === "signIn" ? "signUpFreeCredits" : flow;
	const mode = hasGift ? promised : "signIn";
	await openSignInSheet({ mode, start: "done", isNewAccount });
}

/** Some services don't know whose address it is that they tell. */
async function askForProof(): Promise<void> {
	if (!(await succeeds(sendVerificationEmail))) return;
	void showSuccessToast(appStrings.verificationEmailSent);
	const { email = "" } = currentAccount.value ?? {};
	const { openVerifyAddressScreen } = await import("./PasswordScreens.tsx");
	const answer = openVerifyAddressScreen(email, sendVerificationEmail);
	noteWaiting(answer);
	await answer;
}

/** Lets the user prove their address, for which the gift has waited. */
export async function proveAddress(): Promise<void> {
	await askForProof();
	if (await receiveWelcomeGift()) tellOfWelcomeGift();
}
