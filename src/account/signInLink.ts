import { processUi } from "../app/processUi.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { logInfo } from "../platform/log/appLog.ts";
import { userPreferences } from "../platform/preferences/stores.ts";
import { showTextInputDialog } from "../ui/overlay/questions.tsx";
import { signInWithLink } from "./account.ts";
import { openSignInSheet } from "./SignUpPromptSheet.tsx";

/** Signs in whoever opened the app by the link of a mail. */
export async function followSignInLink(): Promise<void> {
	const { searchParams } = new URL(location.href);
	const code = searchParams.get("oobCode");
	if (!code || searchParams.get("mode") !== "signIn") return;
	// It works once, and is nobody else's business.
	history.replaceState(history.state, "", location.pathname);
	logInfo("Magic link sign-in detected...");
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
