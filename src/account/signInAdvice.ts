import { currentAccount } from "../backend/account/account.ts";
import { remoteConfigBool } from "../backend/remoteConfig/remoteConfig.ts";
import { mirroredFolders } from "../backend/storage/storageRules.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { localFolderExists } from "../platform/files/localFolders.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import { showTwoActionDialog } from "../ui/overlay/questions.tsx";
import { openSignInSheet } from "./signIn.tsx";

const told = "toldToSignIn";

/** Advises guests once to sign in, as soon as they have something that an account would keep. */
export const signInAdvice = {
	isDue: () =>
		currentAccount.value?.isAnonymous === true &&
		remoteConfigBool("is_signin_active") &&
		!runtimeStore.getBoolPreference(told) &&
		mirroredFolders.some(localFolderExists),
	async say(): Promise<void> {
		await runtimeStore.setBoolPreference(told, true);
		const agrees = await showTwoActionDialog({
			title: appStrings.keepStylesTitle,
			message: appStrings.keepStylesHint,
			confirmLabel: appStrings.signIn,
			dismissLabel: appStrings.notNow,
		});
		if (agrees) await openSignInSheet({ mode: "signUpRewarded" });
	},
};
