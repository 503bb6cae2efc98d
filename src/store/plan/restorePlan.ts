import { openSignInSheet } from "../../account/signIn.tsx";
import { seemsSignedIn } from "../../backend/account/account.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { showErrorToast, showSuccessToast } from "../../ui/overlay/toasts.ts";
import { knownPlan, refreshPlan } from "./premium.ts";

/**
 * Finds the plan again that was bought on another phone; true when it opens something. One
 * that waits to be paid is shown.
 */
export async function restorePlan(): Promise<boolean> {
	if (!seemsSignedIn() && !(await openSignInSheet())) return false;
	await callCloudFunction("store_restore", {});
	const isFound = await refreshPlan();
	if (!isFound && knownPlan()) {
		const { showManagePlan } = await import("./ManagePlan.tsx");
		showManagePlan();
		return false;
	}
	void (isFound
		? showSuccessToast(appStrings.restoreSuccessful)
		: showErrorToast(appStrings.noPlanFound));
	return isFound;
}
