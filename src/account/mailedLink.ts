import { processUi } from "../app/processUi.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { logInfo } from "../platform/log/appLog.ts";
import { userPreferences } from "../platform/preferences/stores.ts";
import { showTextInputDialog } from "../ui/overlay/questions.tsx";
import { showSuccessToast } from "../ui/overlay/toasts.ts";
import { confirmEmailAddress, signInWithLink } from "./account.ts";
import {
	openResetPasswordScreen,
	openSignInScreen,
} from "./PasswordScreens.tsx";
import { openSignInSheet } from "./SignUpPromptSheet.tsx";

const actions: Record<string, (code: string) => Promise<unknown>> = {
	signIn,
	verifyEmail,
	resetPassword: openResetPasswordScreen,
};

/** Does what a mail's link is for, when the app was opened by one. */
export async function followMailedLink(): Promise<void> {
	const { searchParams } = new URL(location.href);
	const code = searchParams.get("oobCode");
	const mode = searchParams.get("mode") ?? "";
	if (!code || !Object.hasOwn(actions, mode)) return;
	// It works once, and is nobody else's business.
	history.replaceState(history.state, "", location.pathname);
	logInfo(`Opened by a mailed link: ${mode}`);
	await actions[mode]?.(code);
}

async function signIn(code: string): Promise<void> {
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
	await openSignInSheet({ start: "done", isNewAccount });
}

async function verifyEmail(code: string): Promise<void> {
	const confirm = () => confirmEmailAddress(code).then(() => true);
	if (!(await processUi(confirm))) return;
	void showSuccessToast(appStrings.emailVerified);
	await openSignInScreen();
}
