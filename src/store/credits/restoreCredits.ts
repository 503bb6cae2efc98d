import { balanceOf, readCredit } from "../../account/credit.ts";
import { openSignInSheet } from "../../account/signIn.tsx";
import { seemsSignedIn } from "../../backend/account/account.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { showSuccessToast } from "../../ui/overlay/toasts.ts";
import { refreshPlan } from "../plan/premium.ts";

/** Finds the credits again that lie on the user's account, and says how many; nothing for who signs in to none. */
export async function restoreCredits(): Promise<number | undefined> {
	if (!seemsSignedIn() && !(await openSignInSheet())) return undefined;
	await callCloudFunction("store_restore", {});
	await refreshPlan();
	const credits = balanceOf(await readCredit());
	void showSuccessToast(appStrings.creditBalance({ credits }));
	return credits;
}
