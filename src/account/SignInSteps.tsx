import { useEffect, useRef, useState } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { useValue } from "../ui/useNotifier.ts";
import styles from "./AccountPage.module.css";
import {
	AccountPage,
	MailBadge,
	MainButton,
	SuccessBadge,
} from "./AccountPage.tsx";
import { currentAccount } from "./account.ts";
import { isEmailAddress } from "./credentialChecks.ts";

const appName = "Klipora";

interface WaysProps {
	onClose: () => void;
	onEmail: () => void;
	onPassword: () => void;
}

export function WaysStep({ onClose, onEmail, onPassword }: WaysProps) {
	return (
		<AccountPage onClose={onClose}>
			<MailBadge />
			<h1>{appStrings.signIn}</h1>
			<p>{appStrings.signInBody({ appName })}</p>
			<MainButton onClick={onEmail}>{appStrings.continueWithEmail}</MainButton>
			<button type="button" className={styles.link} onClick={onPassword}>
				{appStrings.signInWithPassword}
			</button>
		</AccountPage>
	);
}

interface EmailProps {
	address: string;
	onBack: () => void;
	onSubmit: (address: string) => void;
}

export function EmailStep({ address, onBack, onSubmit }: EmailProps) {
	const [text, setText] = useState(address);
	const field = useRef<HTMLInputElement>(null);
	// The page is there for this field alone.
	useEffect(() => field.current?.focus(), []);
	const isValid = isEmailAddress(text);
	return (
		<AccountPage onBack={onBack}>
			<h1>{appStrings.whatsYourEmail}</h1>
			<p>{appStrings.emailStepSignInBody}</p>
			<form
				className={styles.form}
				onSubmit={(event) => {
					event.preventDefault();
					if (isValid) onSubmit(text.trim());
				}}
			>
				<input
					className={styles.address}
					type="email"
					inputMode="email"
					autoComplete="email"
					enterKeyHint="send"
					dir="ltr"
					ref={field}
					aria-label={appStrings.email}
					placeholder={appStrings.emailExample}
					value={text}
					onChange={(event) => setText(event.currentTarget.value)}
				/>
				<p>{appStrings.noPasswordNeeded}</p>
				<MainButton type="submit" disabled={!isValid}>
					{appStrings.continueLabel}
				</MainButton>
			</form>
		</AccountPage>
	);
}

interface InboxProps {
	address: string;
	/** To change the address. */
	onBack: () => void;
	onResend: () => Promise<unknown>;
}

const resendAfterSec = 47;

export function InboxStep({ address, onBack, onResend }: InboxProps) {
	const [secondsLeft, setSecondsLeft] = useState(resendAfterSec);
	useEffect(() => {
		if (secondsLeft === 0) return;
		const timer = setTimeout(() => setSecondsLeft(secondsLeft - 1), 1000);
		return () => clearTimeout(timer);
	}, [secondsLeft]);
	const time = `0:${String(secondsLeft).padStart(2, "0")}`;
	return (
		<AccountPage onBack={onBack}>
			<MailBadge />
			<h1>{appStrings.checkYourInbox}</h1>
			<p>{appStrings.signInLinkSent({ email: address })}</p>
			<div className={styles.links}>
				<button
					type="button"
					className={styles.link}
					disabled={secondsLeft > 0}
					onClick={async () => {
						await onResend();
						setSecondsLeft(resendAfterSec);
					}}
				>
					{secondsLeft > 0
						? appStrings.resendLinkCountdown({ time })
						: appStrings.resendLink}
				</button>
				<button type="button" className={styles.link} onClick={onBack}>
					{appStrings.changeEmail}
				</button>
			</div>
		</AccountPage>
	);
}

interface DoneProps {
	isNewAccount: boolean;
	onStart: () => void;
}

export function DoneStep({ isNewAccount, onStart }: DoneProps) {
	const name = useValue(currentAccount)?.name;
	const greeting = name
		? appStrings.welcomeBackName({ name })
		: appStrings.welcomeBack;
	return (
		<AccountPage>
			<SuccessBadge />
			<h1>{isNewAccount ? appStrings.welcomeToApp({ appName }) : greeting}</h1>
			<p>
				{isNewAccount
					? appStrings.accountReady({ appName })
					: appStrings.welcomeBackBody}
			</p>
			<MainButton onClick={onStart}>
				{isNewAccount
					? appStrings.getStarted
					: appStrings.continueToApp({ appName })}
			</MainButton>
		</AccountPage>
	);
}
