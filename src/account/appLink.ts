import {
	type SignInService,
	signInServices,
} from "../../protocol/remoteConfig.ts";
import {
	confirmEmailAddress,
	ensureSignedIn,
	isSignedIn,
	noteReturnFromService,
	signInWithLink,
} from "../backend/account/account.ts";
import { ServiceError } from "../backend/account/accountErrors.ts";
import { configureRemoteConfig } from "../backend/remoteConfig/remoteConfig.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { localeFromCode } from "../l10n/locales.ts";
import { logInfo } from "../platform/log/appLog.ts";
import { userPreferences } from "../platform/preferences/stores.ts";
import { showTextInputDialog } from "../ui/overlay/questions.tsx";
import { showSuccessToast } from "../ui/overlay/toasts.ts";
import { handleProcessUiError, processUi } from "../ui/process/processUi.ts";
import { pendingFlow } from "./accountFlow.ts";
import { openResetPasswordScreen } from "./PasswordScreens.tsx";
import { acceptInvitation, redeemPendingInvitation } from "./referral.tsx";
import { finishSigningIn, signInByPassword } from "./SignUpPromptSheet.tsx";

const actions: Record<string, (code: string) => Promise<unknown>> = {
	signIn,
	verifyEmail,
	resetPassword: openResetPasswordScreen,
};

const known = ["oobCode", "from", "locale", "referral"];

/** Does what the link is for that has opened the app, if it is for something. */
export async function followAppLink(): Promise<void> {
	const { searchParams } = new URL(location.href);
	if (!known.some((name) => searchParams.has(name))) return;
	// It works once, and what it brings is nobody else's business.
	history.replaceState(history.state, "", location.pathname);
	logInfo(`Opened by a link with ${[...searchParams.keys()].join(", ")}`);
	const mode = searchParams.get("mode") ?? "";
	const code = searchParams.get("oobCode");
	const action = Object.hasOwn(actions, mode) ? actions[mode] : undefined;
	if (code && action) {
		await action(code);
		return;
	}
	const service = signInServices.find((it) => it === searchParams.get("from"));
	if (service) return returnFrom(service, searchParams);
	const locale = searchParams.get("locale");
	if (locale) await showIn(locale);
	const friendsCode = searchParams.get("referral");
	if (!friendsCode) return;
	// What an invitation brings is for the server to say.
	await configureRemoteConfig();
	await acceptInvitation(friendsCode);
}

async function signIn(code: string): Promise<void> {
	const flow = pendingFlow();
	// Mails often open in another browser than the app's.
	const address =
		userPreferences.getStringPreference("magicLinkEmail") ??
		(await showTextInputDialog({
			title: appStrings.whatsYourEmail,
			placeholder: appStrings.emailExample,
		}));
	if (!address) return;
	const isNewAccount = await processUi(() => signInWithLink(code, address));
	if (isNewAccount === undefined) return;
	await finishSigningIn(flow, isNewAccount);
	await redeemPendingInvitation();
}

/** Whoever changed their mind there is simply back. */
async function returnFrom(
	service: SignInService,
	answer: URLSearchParams,
): Promise<void> {
	const error = answer.get("error");
	if (error === "access_denied") return;
	if (error) return void handleProcessUiError(new ServiceError(service, error));
	await noteReturnFromService();
	await finishSigningIn(pendingFlow(), answer.has("new"));
	await redeemPendingInvitation();
}

async function verifyEmail(code: string): Promise<void> {
	const confirm = () => confirmEmailAddress(code).then(() => true);
	if (!(await processUi(confirm))) return;
	void showSuccessToast(appStrings.emailVerified);
	await ensureSignedIn();
	if (!isSignedIn()) await signInByPassword(pendingFlow());
	await redeemPendingInvitation();
}

async function showIn(locale: string): Promise<void> {
	const code = localeFromCode(locale);
	if (code) await userPreferences.setStringPreference("selectedLocale", code);
}
