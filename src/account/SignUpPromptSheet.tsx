import { useEffect, useState } from "react";
import type { LinkMode } from "../../protocol/mailedLinks.ts";
import type { SignInService } from "../../protocol/remoteConfig.ts";
import {
	currentAccount,
	isSignedIn,
	newAccountMs,
	sendSignInLink,
	sendVerificationEmail,
	signInByMail,
	signInWithService,
} from "../backend/account/account.ts";
import { LoginRequiredError } from "../backend/account/accountErrors.ts";
import { appName } from "../l10n/appName.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { showScreen } from "../ui/overlay/dialogs.ts";
import { showErrorToast, showSuccessToast } from "../ui/overlay/toasts.ts";
import {
	useHeldBack,
	useIsUncovered,
	useLayer,
} from "../ui/overlay/useLayer.ts";
import {
	addErrorReaction,
	processUi,
	succeeds,
} from "../ui/process/processUi.ts";
import { useLogScreen } from "../ui/screen/useLogScreen.ts";
import {
	type AuthFlowMode,
	forgetPendingFlow,
	notePendingFlow,
	notePendingMail,
	pendingFlow,
	pendingMail,
	welcomeGift,
} from "./accountFlow.ts";
import { claimWelcomeGift, isGiftWaiting } from "./credit.ts";
import {
	openResetPasswordScreen,
	openSignInScreen,
	openVerifyAddressScreen,
} from "./PasswordScreens.tsx";
import { redeemPendingInvitation } from "./pendingInvitation.ts";
import {
	DoneStep,
	EmailStep,
	GrantedStep,
	InboxStep,
	WaysStep,
	welcomeBack,
} from "./SignInSteps.tsx";
import { noteWaiting, whereItWaits } from "./waitingForSignIn.ts";
import { goOnSignedIn, noteWayBack } from "./wayBack.ts";

type AuthStep = "sheet" | "email" | "checkInbox" | "done";

const screenNames = {
	sheet: "signup_sheet",
	email: "signup_email",
	checkInbox: "signup_inbox",
	done: "signup_done",
};

const serviceEvents: Record<SignInService, string> = {
	google: "signup_google_tap",
	facebook: "signup_fb_tap",
};

interface SheetProps {
	/** What signing up is to bring; nothing where the server gives nothing. */
	mode?: AuthFlowMode;
	start?: AuthStep;
	address?: string;
	/** What went there. */
	mail?: LinkMode;
	isNewAccount?: boolean;
	/** The user was signed in a moment ago, and goes on. */
	isAgain?: boolean;
}

/** Lets the user sign in; true once somebody has, who then has all that was promised. */
export async function openSignInSheet(
	props: SheetProps = {},
): Promise<boolean> {
	const answer = showScreen<boolean>(<SignUpPromptSheet {...props} />);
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
	const answer = openVerifyAddressScreen(email, sendVerificationEmail);
	noteWaiting(answer);
	await answer;
}

/** Lets the user prove their address, for which the gift has waited. */
export async function proveAddress(): Promise<void> {
	await askForProof();
	if (await receiveWelcomeGift()) tellOfWelcomeGift();
}

function SignUpPromptSheet({
	mode: wanted = "signIn",
	start = "sheet",
	address: known = "",
	mail: sent = "signIn",
	isNewAccount = false,
}: SheetProps) {
	const { close } = useLayer<boolean>();
	const mode = welcomeGift() > 0 ? wanted : "signIn";
	const [step, setStep] = useState<AuthStep>(start);
	const [address, setAddress] = useState(known);
	const [mail, setMail] = useState(sent);
	const isGranted = step === "done" && mode !== "signIn";
	const screenName = isGranted ? "signup_granted" : screenNames[step];
	useLogScreen(screenName);
	const back = () => setStep(step === "checkInbox" ? "email" : "sheet");
	const isBetween = step === "email" || step === "checkInbox";
	useHeldBack(isBetween, back);
	// The link in the mail opens a tab of its own, which goes on from there. A password's
	// screen lies above, and its gift comes first.
	const isWaiting = useIsUncovered() && (isBetween || step === "sheet");
	useEffect(
		() =>
			currentAccount.listen(() => {
				if (isWaiting && isSignedIn()) close(true);
			}),
		[isWaiting, close],
	);

	const send = (to: string) =>
		succeeds(async () => {
			await sendSignInLink(to);
			await notePendingMail(mode, "signIn", to);
		});
	const finish = () => {
		logAnalyticsEvent("signup_start_tap");
		close(true);
	};
	if (step === "sheet")
		return (
			<WaysStep
				mode={mode}
				onClose={() => {
					logAnalyticsEvent("signup_close_tap");
					close(false);
				}}
				onService={(service) => {
					logAnalyticsEvent(serviceEvents[service]);
					void processUi(async () => {
						await notePendingFlow(mode);
						await noteWayBack();
						await signInWithService(service);
					});
				}}
				onEmail={() => {
					logAnalyticsEvent("signup_email_tap");
					setStep("email");
				}}
				onPassword={async () => {
					if (await openSignInScreen()) close(true);
				}}
			/>
		);
	if (step === "email")
		return (
			<EmailStep
				mode={mode}
				address={address}
				onBack={back}
				onSubmit={async (to) => {
					logAnalyticsEvent("signup_link_submit");
					if (!(await send(to))) return;
					setAddress(to);
					setMail("signIn");
					setStep("checkInbox");
				}}
			/>
		);
	if (step === "checkInbox")
		return (
			<InboxStep
				mode={mode}
				address={address}
				mail={mail}
				onBack={back}
				onClose={() => close(false)}
				onResend={() => {
					logAnalyticsEvent("signup_resend_tap");
					return send(address);
				}}
				onLink={(link) => {
					if (link.mode !== "resetPassword")
						return void processUi(() => signInByMail(link));
					// With the new password one signs in here.
					setStep("sheet");
					void openResetPasswordScreen(link);
				}}
			/>
		);
	if (isGranted) return <GrantedStep mode={mode} onDone={finish} />;
	return <DoneStep isNewAccount={isNewAccount} onStart={finish} />;
}
