import {
	type SignInService,
	signInServices,
} from "../../protocol/remoteConfig.ts";
import {
	ensureSignedIn,
	isSignedIn,
	noteReturnFromService,
	readMailedLink,
	signInByMail,
} from "../backend/account/account.ts";
import { ServiceError } from "../backend/account/accountErrors.ts";
import { configureRemoteConfig } from "../backend/remoteConfig/remoteConfig.ts";
import { localeFromCode } from "../l10n/locales.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { logInfo } from "../platform/log/appLog.ts";
import { userPreferences } from "../platform/preferences/stores.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { handleProcessUiError, processUi } from "../ui/process/processUi.ts";
import { pendingFlow } from "./accountFlow.ts";
import { confirmAccount, sendBack, showCode } from "./MailedLinkPages.tsx";
import { acceptInvitation } from "./referral.tsx";
import { finishSigningIn, resumeSigningIn } from "./signIn.tsx";
import { whereItWaits } from "./waitingForSignIn.ts";
import { goOnAfterEnd, goOnSignedIn, goWayBack } from "./wayBack.ts";

const known = ["oobCode", "from", "locale", "referral"];

const others = new Map<string, (value: string) => unknown>();

/** Follows links that name something which others know what to do with. */
export function followParameter(
	name: string,
	follow: (value: string) => unknown,
): void {
	known.push(name);
	others.set(name, follow);
}

/**
 * Does what the link is for that has opened the app, once the user is free for it; without one,
 * goes on signing in. Tells whether there was anything to do.
 */
export async function followFirstLink(
	whenFree: Promise<unknown>,
): Promise<boolean> {
	followLaterLinks(location.href);
	if (!isForSomething(location.href)) {
		// Those beneath may still have one that was followed before a reload.
		layers.address = location.pathname + location.search;
		await goOnAfterEnd();
		await ensureSignedIn();
		return resumeSigningIn();
	}
	await whenFree;
	const { href } = new URL(layers.address, location.href);
	// It works once, and what it brings is nobody else's business.
	layers.address = location.pathname;
	await followLink(href);
	await ensureSignedIn();
	return true;
}

interface LaunchQueue {
	setConsumer(consumer: (launch: { targetURL?: string }) => void): void;
}

/** Links that open the installed app while it runs leave it as it is and come this way. */
function followLaterLinks(first: string): void {
	const { launchQueue } = window as { launchQueue?: LaunchQueue };
	let isFirst = true;
	launchQueue?.setConsumer(({ targetURL = "" }) => {
		const isKnown = isFirst && targetURL === first;
		isFirst = false;
		if (!isKnown && isForSomething(targetURL)) void followLink(targetURL);
	});
}

function isForSomething(address: string): boolean {
	if (!URL.canParse(address)) return false;
	const { searchParams } = new URL(address);
	return known.some((name) => searchParams.has(name));
}

async function followLink(address: string): Promise<void> {
	const { searchParams } = new URL(address);
	// What it holds may let others sign in, and is nobody else's business.
	logAnalyticsEvent("dl_link_done", { type: "direct" });
	logInfo(`Opened by a link with ${[...searchParams.keys()].join(", ")}`);
	const code = searchParams.get("oobCode");
	if (code) return followMailedLink(code);
	const service = signInServices.find((it) => it === searchParams.get("from"));
	if (service) return returnFrom(service, searchParams);
	await takeLinkedLanguage(address);
	const friendsCode = searchParams.get("referral");
	if (friendsCode) {
		// What an invitation brings is for the server to say.
		await configureRemoteConfig();
		return acceptInvitation(friendsCode);
	}
	for (const [name, follow] of others) {
		const value = searchParams.get(name);
		if (value) await follow(value);
	}
}

/** The user sees whose account it is before anything of theirs goes there. */
async function followMailedLink(code: string): Promise<void> {
	const link = await processUi(() => readMailedLink(code));
	if (!link) return;
	if (!link.token) return showCode(link);
	if (link.mode === "resetPassword") {
		const { openResetPasswordScreen } = await import("./PasswordScreens.tsx");
		return openResetPasswordScreen(link);
	}
	if (!(await confirmAccount(link))) return;
	const flow = pendingFlow();
	const waits = await whereItWaits();
	const isNewAccount = await processUi(() => signInByMail(link));
	if (isNewAccount === undefined || waits === "here") return;
	if (waits === "elsewhere") sendBack();
	else await finishSigningIn(flow, isNewAccount);
}

/** Whoever changed their mind there is simply back. */
async function returnFrom(
	service: SignInService,
	answer: URLSearchParams,
): Promise<void> {
	await goWayBack();
	const error = answer.get("error");
	if (error === "access_denied") return;
	if (error) return void handleProcessUiError(new ServiceError(service, error));
	await noteReturnFromService();
	if (!isSignedIn()) return;
	await finishSigningIn(pendingFlow(), answer.has("new"));
	await goOnSignedIn();
}

/** Shows the app in the language that a link names, if it names one. */
export async function takeLinkedLanguage(address: string): Promise<void> {
	const locale = new URL(address).searchParams.get("locale");
	const code = locale && localeFromCode(locale);
	if (code) await userPreferences.setStringPreference("selectedLocale", code);
}
