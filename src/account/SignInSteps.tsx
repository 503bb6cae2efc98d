import { useEffect, useRef, useState } from "react";
import type { LinkMode, MailedLink } from "../../protocol/mailedLinks.ts";
import {
	type SignInService,
	signInServices,
	signInSwitch,
} from "../../protocol/remoteConfig.ts";
import { currentAccount } from "../backend/account/account.ts";
import { remoteConfigBool } from "../backend/remoteConfig/remoteConfig.ts";
import { appName } from "../l10n/appName.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { classNames } from "../ui/components/classNames.ts";
import { TextField } from "../ui/components/TextField.tsx";
import { useValue } from "../ui/useNotifier.ts";
import styles from "./AccountPage.module.css";
import { AccountPage, MainButton } from "./AccountPage.tsx";
import { Agreement } from "./Agreement.tsx";
import { type AuthFlowMode, welcomeGift } from "./accountFlow.ts";
import { CreditBadge, MailBadge, SuccessBadge } from "./badges.tsx";
import { CodeForm } from "./CodeForm.tsx";
import { isEmailAddress, validateEmail } from "./credentialChecks.ts";
import { ServiceLogo } from "./ServiceLogo.tsx";
import { useResending } from "./useResending.ts";
import { welcomeBack } from "./welcomeBack.ts";

/** The texts that differ by what signing up brings. */
function textsOf(mode: AuthFlowMode) {
	const credits = welcomeGift();
	return {
		signUpFreeCredits: {
			title: appStrings.signUpFreeCreditsTitle,
			body: appStrings.signUpFreeCreditsBody({ credits }),
			badge: appStrings.freeCreditsAmount({ credits }),
			email: appStrings.signUpWithEmail,
		},
		signUpRewarded: {
			title: appStrings.signUpRewardedTitle,
			body: appStrings.signUpRewardedBody({ credits }),
			badge: appStrings.creditRewardAmount({ credits }),
			email: appStrings.signUpWithEmail,
		},
		signIn: {
			title: appStrings.signIn,
			body: appStrings.signInBody({ appName }),
			badge: undefined,
			email: appStrings.continueWithEmail,
		},
	}[mode];
}

/** Once there is an address: nobody can tell yet whether it has had an account before. */
const FirstAccountsGift = ({ mode }: { mode: AuthFlowMode }) =>
	mode !== "signIn" && (
		<CreditBadge
			text={appStrings.creditsForFirstAccount({ credits: welcomeGift() })}
		/>
	);

const serviceLabels: Record<SignInService, () => string> = {
	google: () => appStrings.continueWithGoogle,
	facebook: () => appStrings.continueWithFacebook,
};

interface WaysProps {
	mode: AuthFlowMode;
	onClose: () => void;
	onService: (service: SignInService) => void;
	onEmail: () => void;
	onPassword: () => void;
}

export function WaysStep({
	mode,
	onClose,
	onService,
	onEmail,
	onPassword,
}: WaysProps) {
	const { title, body, badge, email } = textsOf(mode);
	const services = signInServices.filter((service) =>
		remoteConfigBool(signInSwitch(service)),
	);
	return (
		<AccountPage onClose={onClose}>
			<MailBadge />
			{badge && <CreditBadge text={badge} />}
			<h1>{title}</h1>
			<p>{body}</p>
			{services.map((service) => (
				<button
					key={service}
					type="button"
					className={classNames(styles.service, styles[service])}
					onClick={() => onService(service)}
				>
					<ServiceLogo service={service} />
					{serviceLabels[service]()}
				</button>
			))}
			{services.length > 0 && <div className={styles.or}>{appStrings.or}</div>}
			<MainButton onClick={onEmail}>{email}</MainButton>
			<button type="button" className={styles.link} onClick={onPassword}>
				{appStrings.signInWithPassword}
			</button>
			<Agreement />
		</AccountPage>
	);
}

interface EmailProps {
	mode: AuthFlowMode;
	address: string;
	onBack: () => void;
	onSubmit: (address: string) => void;
}

export function EmailStep({ mode, address, onBack, onSubmit }: EmailProps) {
	const [text, setText] = useState(address);
	const field = useRef<HTMLInputElement & HTMLTextAreaElement>(null);
	// The page is there for this field alone.
	useEffect(() => field.current?.focus(), []);
	const isValid = isEmailAddress(text);
	const [hasAnswer, setHasAnswer] = useState(false);
	return (
		<AccountPage onBack={onBack}>
			<h1>{appStrings.whatsYourEmail}</h1>
			<p>{appStrings.emailStepSignInBody}</p>
			<FirstAccountsGift mode={mode} />
			<form
				className={styles.form}
				onSubmit={(event) => {
					event.preventDefault();
					if (isValid) onSubmit(text.trim());
				}}
			>
				<TextField
					type="email"
					inputMode="email"
					autoComplete="email"
					enterKeyHint="send"
					label={appStrings.email}
					placeholder={appStrings.emailExample}
					ref={field}
					value={text}
					onChange={setText}
					error={hasAnswer ? validateEmail(text) : undefined}
					onBlur={() => setHasAnswer(true)}
					onKeyDown={({ key }) => key === "Enter" && setHasAnswer(true)}
				/>
				<p>{appStrings.noPasswordNeeded}</p>
				<MainButton type="submit" disabled={!isValid}>
					{appStrings.continueLabel}
				</MainButton>
			</form>
		</AccountPage>
	);
}

const sentTexts: Record<LinkMode, (sent: { email: string }) => string> = {
	signIn: (sent) => appStrings.signInLinkSent(sent),
	verifyEmail: (sent) => appStrings.verificationLinkSent(sent),
	resetPassword: (sent) => appStrings.passwordResetLinkSent(sent),
};

interface InboxProps {
	mode: AuthFlowMode;
	address: string;
	/** What went there; only a link to sign in can be sent again from here. */
	mail: LinkMode;
	/** To change the address. */
	onBack: () => void;
	onClose: () => void;
	onResend: () => Promise<boolean>;
	/** The user has typed the code of the mail. */
	onLink: (link: MailedLink) => void;
}

export function InboxStep({
	mode,
	address,
	mail,
	onBack,
	onClose,
	onResend,
	onLink,
}: InboxProps) {
	const resending = useResending(onResend);
	return (
		<AccountPage onBack={onBack} onClose={onClose}>
			<MailBadge />
			<h1>{appStrings.checkYourInbox}</h1>
			<p>{sentTexts[mail]({ email: address })}</p>
			<FirstAccountsGift mode={mode} />
			<CodeForm address={address} onLink={onLink} />
			<div className={styles.links}>
				{mail === "signIn" && (
					<button type="button" className={styles.link} {...resending} />
				)}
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
	return (
		<AccountPage>
			<SuccessBadge />
			<h1>
				{isNewAccount
					? appStrings.welcomeToApp({ appName })
					: welcomeBack(name)}
			</h1>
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

interface GiftProps {
	mode: AuthFlowMode;
	onDone: () => void;
}

export function GrantedStep({ mode, onDone }: GiftProps) {
	const credits = welcomeGift();
	return (
		<AccountPage>
			<SuccessBadge />
			<h1>
				{mode === "signUpRewarded"
					? appStrings.rewardUnlocked
					: appStrings.welcomeToApp({ appName })}
			</h1>
			<p>{appStrings.freeCreditsGranted({ credits, appName })}</p>
			<CreditBadge text={appStrings.freeCreditsAmount({ credits })} />
			<MainButton onClick={onDone}>{appStrings.getStarted}</MainButton>
		</AccountPage>
	);
}
