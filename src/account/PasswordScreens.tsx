import { type ReactNode, useEffect, useEffectEvent } from "react";
import type { MailedLink } from "../../protocol/mailedLinks.ts";
import {
	confirmPasswordReset,
	currentAccount,
	isSignedIn,
	sendPasswordResetEmail,
	signInByMail,
	signInWithEmailPassword,
	signUpWithEmail,
} from "../backend/account/account.ts";
import { AccountError } from "../backend/account/accountErrors.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { Button } from "../ui/components/Button.tsx";
import { showScreen } from "../ui/overlay/dialogs.ts";
import { showSuccessToast } from "../ui/overlay/toasts.ts";
import { useLayer } from "../ui/overlay/useLayer.ts";
import { processUi, succeeds } from "../ui/process/processUi.ts";
import { AppScreenScaffold } from "../ui/screen/AppScreenScaffold.tsx";
import { TopBar } from "../ui/screen/TopBar.tsx";
import { useLogScreen } from "../ui/screen/useLogScreen.ts";
import { Agreement } from "./Agreement.tsx";
import { notePendingMail } from "./accountFlow.ts";
import { CodeForm } from "./CodeForm.tsx";
import { type CredentialField, CredentialForm } from "./CredentialForm.tsx";
import {
	shortestPassword,
	validateEmail,
	validateName,
	validatePassword,
} from "./credentialChecks.ts";
import styles from "./PasswordScreens.module.css";
import { useResending } from "./useResending.ts";

const emailField = (): CredentialField => ({
	name: "email",
	label: appStrings.email,
	type: "email",
	autoComplete: "email",
	placeholder: appStrings.emailExample,
	check: validateEmail,
});

const newPasswordField = (label: string): CredentialField => ({
	name: "password",
	label,
	type: "password",
	autoComplete: "new-password",
	check: (text) => validatePassword(text),
});

/** A screen on the way in has no more use once somebody has signed in, in whatever tab. */
function useEndsSignedIn(end: () => void): void {
	const ended = useEffectEvent(end);
	useEffect(() => currentAccount.listen(() => isSignedIn() && ended()), []);
}

interface PasswordScreenProps {
	title: string;
	children: ReactNode;
}

function PasswordScreen({ title, children }: PasswordScreenProps) {
	return (
		<AppScreenScaffold narrow bar={<TopBar title={title} />}>
			<div className={styles.page}>{children}</div>
		</AppScreenScaffold>
	);
}

/** True once somebody has signed in. */
export const openSignInScreen = () => showScreen<boolean>(<SignInScreen />);

function SignInScreen() {
	const { close } = useLayer<boolean>();
	useLogScreen("auth_login");
	useEndsSignedIn(() => close(true));
	return (
		<PasswordScreen title={appStrings.signIn}>
			<CredentialForm
				fields={[
					emailField(),
					{
						name: "password",
						label: appStrings.password,
						type: "password",
						autoComplete: "current-password",
						check: (text) => validatePassword(text, false),
					},
				]}
				submitLabel={appStrings.signIn}
				onSubmit={async ({ email = "", password = "" }) => {
					const signIn = async () => {
						try {
							await signInWithEmailPassword(email, password);
						} catch (error) {
							if (isUnverified(error)) {
								await notePendingMail(
									"signUpFreeCredits",
									"verifyEmail",
									email,
								);
								void openVerifyScreen(email, password);
							}
							throw error;
						}
					};
					if (await succeeds(signIn)) close(true);
				}}
			/>
			<div className={styles.links}>
				<Button
					kind="plain"
					onClick={() => void showScreen(<RegisterScreen />)}
				>
					{appStrings.createAccount}
				</Button>
				<Button
					kind="plain"
					onClick={() => void showScreen(<ForgotPasswordScreen />)}
				>
					{appStrings.forgotPassword}
				</Button>
			</div>
		</PasswordScreen>
	);
}

/** Each try to sign in before the address is proven brings another mail. */
function openVerifyScreen(email: string, password: string) {
	const resend = () =>
		signInWithEmailPassword(email, password).catch((error) => {
			if (!isUnverified(error)) throw error;
		});
	return openVerifyAddressScreen(email, resend);
}

const isUnverified = (error: unknown) =>
	error instanceof AccountError && error.code === "EMAIL_NOT_VERIFIED";

function RegisterScreen() {
	const { close } = useLayer();
	useLogScreen("auth_register");
	useEndsSignedIn(close);
	return (
		<PasswordScreen title={appStrings.createAccount}>
			<CredentialForm
				fields={[
					{
						name: "name",
						label: appStrings.yourName,
						type: "text",
						autoComplete: "name",
						check: validateName,
					},
					emailField(),
					newPasswordField(appStrings.password),
				]}
				submitLabel={appStrings.createAccount}
				onSubmit={async ({ email = "", name = "", password = "" }) => {
					const signUp = async () => {
						await signUpWithEmail(email, name, password);
						await notePendingMail("signUpFreeCredits", "verifyEmail", email);
					};
					if (!(await succeeds(signUp))) return;
					close();
					void openVerifyScreen(email, password);
				}}
			>
				<PasswordRules />
			</CredentialForm>
			<Agreement />
		</PasswordScreen>
	);
}

function PasswordRules() {
	return (
		<ul className={styles.rules}>
			<li>{appStrings.passwordRuleLength({ count: shortestPassword })}</li>
			<li>{appStrings.passwordRuleUpperCase({ count: 1 })}</li>
			<li>{appStrings.passwordRuleLowerCase({ count: 1 })}</li>
			<li>{appStrings.passwordRuleSpecial({ count: 1 })}</li>
		</ul>
	);
}

/** For whose address the mail has gone to; resolves when they have proven it, or leave. */
export const openVerifyAddressScreen = (
	address: string,
	resend: () => Promise<void>,
) => showScreen(<VerifyAddressScreen address={address} resend={resend} />);

interface MailedScreenProps {
	address: string;
	resend: () => Promise<void>;
}

function VerifyAddressScreen({ address, resend }: MailedScreenProps) {
	const { close } = useLayer();
	useEndsSignedIn(close);
	return (
		<PasswordScreen title={appStrings.verifyEmailTitle}>
			<p>{appStrings.verificationLinkSent({ email: address })}</p>
			<CodeForm
				address={address}
				onLink={(link) => void processUi(() => signInByMail(link))}
			/>
			<ResendButton resend={resend} />
		</PasswordScreen>
	);
}

const ResendButton = ({ resend }: Pick<MailedScreenProps, "resend">) => (
	<div className={styles.links}>
		<Button kind="plain" {...useResending(() => succeeds(resend))} />
	</div>
);

function ForgotPasswordScreen() {
	const { close } = useLayer();
	useLogScreen("auth_forgot");
	useEndsSignedIn(close);
	return (
		<PasswordScreen title={appStrings.forgotPassword}>
			<CredentialForm
				fields={[emailField()]}
				submitLabel={appStrings.send}
				onSubmit={async ({ email = "" }) => {
					const send = async () => {
						await sendPasswordResetEmail(email);
						await notePendingMail("signIn", "resetPassword", email);
					};
					if (!(await succeeds(send))) return;
					close();
					void showScreen(<ResetMailScreen address={email} />);
				}}
			/>
		</PasswordScreen>
	);
}

function ResetMailScreen({ address }: { address: string }) {
	const { close } = useLayer();
	useEndsSignedIn(close);
	return (
		<PasswordScreen title={appStrings.checkYourInbox}>
			<p>{appStrings.passwordResetLinkSent({ email: address })}</p>
			<CodeForm
				address={address}
				onLink={(link) => {
					close();
					void openResetPasswordScreen(link);
				}}
			/>
			<ResendButton resend={() => sendPasswordResetEmail(address)} />
		</PasswordScreen>
	);
}

/** For who opened the link of a mail, or typed its code. */
export const openResetPasswordScreen = (link: MailedLink) =>
	showScreen(<ResetPasswordScreen {...link} />);

function ResetPasswordScreen({ email, token = "" }: MailedLink) {
	const { close } = useLayer();
	useLogScreen("auth_reset");
	return (
		<PasswordScreen title={appStrings.resetPassword}>
			<p>{appStrings.resetPasswordBody}</p>
			<p dir="ltr">{email}</p>
			<CredentialForm
				fields={[
					newPasswordField(appStrings.newPassword),
					{
						name: "repeated",
						label: appStrings.repeatNewPassword,
						type: "password",
						autoComplete: "new-password",
						check: (text, { password }) =>
							text && text !== password
								? appStrings.passwordsDoNotMatch
								: undefined,
					},
				]}
				submitLabel={appStrings.resetPassword}
				onSubmit={async ({ password = "" }) => {
					const reset = () => confirmPasswordReset(token, password);
					if (!(await succeeds(reset))) return;
					close();
					void showSuccessToast(appStrings.passwordResetSuccessful);
				}}
			>
				<PasswordRules />
			</CredentialForm>
		</PasswordScreen>
	);
}
