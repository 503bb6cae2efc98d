import {
	type SignInService,
	signInServices,
} from "../../protocol/remoteConfig.ts";
import {
	noteReturnFromService,
	readMailedLink,
	signInByMail,
} from "../backend/account/account.ts";
import { ServiceError } from "../backend/account/accountErrors.ts";
import { configureRemoteConfig } from "../backend/remoteConfig/remoteConfig.ts";
import { localeFromCode } from "../l10n/locales.ts";
import { logInfo } from "../platform/log/appLog.ts";
import { userPreferences } from "../platform/preferences/stores.ts";
import { handleProcessUiError, processUi } from "../ui/process/processUi.ts";
import { pendingFlow } from "./accountFlow.ts";
import { confirmAccount, showCode } from "./MailedLinkPages.tsx";
import { openResetPasswordScreen } from "./PasswordScreens.tsx";
import { acceptInvitation, redeemPendingInvitation } from "./referral.tsx";
import { finishSigningIn } from "./SignUpPromptSheet.tsx";

const known = ["oobCode", "from", "locale", "referral"];

/** Does what the link is for that has opened the app, if it is for something. */
export async function followAppLink(): Promise<void> {
	const { searchParams } = new URL(location.href);
	if (!known.some((name) => searchParams.has(name))) return;
	// It works once, and what it brings is nobody else's business.
	history.replaceState(history.state, "", location.pathname);
	logInfo(`Opened by a link with ${[...searchParams.keys()].join(", ")}`);
	const code = searchParams.get("oobCode");
	if (code) return followMailedLink(code);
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

/** The user sees whose account it is before anything of theirs goes there. */
async function followMailedLink(code: string): Promise<void> {
	const link = await processUi(() => readMailedLink(code));
	if (!link) return;
	if (!link.token) return showCode(link);
	if (link.mode === "resetPassword") return openResetPasswordScreen(link);
	if (!(await confirmAccount(link))) return;
	const flow = pendingFlow();
	const isNewAccount = await processUi(() => signInByMail(link));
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

async function showIn(locale: string): Promise<void> {
	const code = localeFromCode(locale);
	if (code) await userPreferences.setStringPreference("selectedLocale", code);
}
