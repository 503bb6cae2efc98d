import { useEffect, useState } from "react";
import { processUi } from "../app/processUi.ts";
import {
	logAnalyticsEvent,
	logScreen,
} from "../platform/analytics/logAnalyticsEvent.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { useHeldBack, useLayer } from "../ui/overlay/useLayer.ts";
import { currentAccount, isSignedIn, sendSignInLink } from "./account.ts";
import { openSignInScreen } from "./PasswordScreens.tsx";
import { DoneStep, EmailStep, InboxStep, WaysStep } from "./SignInSteps.tsx";

type AuthStep = "sheet" | "email" | "checkInbox" | "done";

const screenNames = {
	sheet: "signup_sheet",
	email: "signup_email",
	checkInbox: "signup_inbox",
	done: "signup_done",
};

interface SheetProps {
	start?: AuthStep;
	isNewAccount?: boolean;
}

/** Lets the user sign in; true once somebody has. */
export async function openSignInSheet(
	props: SheetProps = {},
): Promise<boolean> {
	const content = <SignUpPromptSheet {...props} />;
	const sheet = layers.show<boolean>({ kind: "screen", content });
	return (await sheet.closed) ?? isSignedIn();
}

function SignUpPromptSheet({
	start = "sheet",
	isNewAccount = false,
}: SheetProps) {
	const { close } = useLayer<boolean>();
	const [step, setStep] = useState<AuthStep>(start);
	const [address, setAddress] = useState("");
	useEffect(() => void logScreen(screenNames[step]), [step]);
	const back = () => setStep(step === "checkInbox" ? "email" : "sheet");
	useHeldBack(step === "email" || step === "checkInbox", back);
	// The link in the mail opens a tab of its own, which goes on from there.
	useEffect(
		() =>
			currentAccount.listen(() => {
				if (step === "checkInbox" && isSignedIn()) close(true);
			}),
		[step, close],
	);

	const send = (to: string) =>
		processUi(async () => {
			await sendSignInLink(to);
			return true;
		});
	if (step === "sheet")
		return (
			<WaysStep
				onClose={() => {
					logAnalyticsEvent("signup_close_tap");
					close(false);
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
				address={address}
				onBack={back}
				onSubmit={async (to) => {
					logAnalyticsEvent("signup_link_submit");
					if (!(await send(to))) return;
					setAddress(to);
					setStep("checkInbox");
				}}
			/>
		);
	if (step === "checkInbox")
		return (
			<InboxStep
				address={address}
				onBack={back}
				onResend={() => {
					logAnalyticsEvent("signup_resend_tap");
					return send(address);
				}}
			/>
		);
	return (
		<DoneStep
			isNewAccount={isNewAccount}
			onStart={() => {
				logAnalyticsEvent("signup_start_tap");
				close(true);
			}}
		/>
	);
}
