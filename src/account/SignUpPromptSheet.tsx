import { useEffect, useState } from "react";
import type { LinkMode } from "../../protocol/mailedLinks.ts";
import type { SignInService } from "../../protocol/remoteConfig.ts";
import {
	currentAccount,
	isSignedIn,
	sendSignInLink,
	signInByMail,
	signInWithService,
} from "../backend/account/account.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import {
	useHeldBack,
	useIsUncovered,
	useLayer,
} from "../ui/overlay/useLayer.ts";
import { processUi, succeeds } from "../ui/process/processUi.ts";
import { useLogScreen } from "../ui/screen/useLogScreen.ts";
import {
	type AuthFlowMode,
	notePendingFlow,
	notePendingMail,
	welcomeGift,
} from "./accountFlow.ts";
import {
	openResetPasswordScreen,
	openSignInScreen,
} from "./PasswordScreens.tsx";
import {
	DoneStep,
	EmailStep,
	GrantedStep,
	InboxStep,
	WaysStep,
} from "./SignInSteps.tsx";
import { noteWayBack } from "./wayBack.ts";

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

export interface SheetProps {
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

/** All steps from the choice of a way until somebody is signed in. */
export function SignUpPromptSheet({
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
