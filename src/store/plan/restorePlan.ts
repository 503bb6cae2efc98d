import { openSignInSheet } from "../../account/SignUpPromptSheet.tsx";
import { isSignedIn } from "../../backend/account/account.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { showErrorToast, showSuccessToast } from "../../ui/overlay/toasts.ts";
import { refreshPlan } from "./premium.ts";

/** Finds the plan again that was bought on another phone; true when there is one. */
export async function restorePlan(): Promise<boolean> {
	if (!isSignedIn() && !(await openSignInSheet())) return false;
	const isFound = await refreshPlan();
	void (isFound
		? showSuccessToast(appStrings.restoreSuccessful)
		: showErrorToast(appStrings.noPlanFound));
	return isFound;
}
