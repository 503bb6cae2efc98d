import { appStrings } from "../../l10n/appStrings.ts";
import { showErrorToast } from "./toasts.ts";

export function showGenericErrorToast(): Promise<void> {
	return showErrorToast(appStrings.somethingWentWrong);
}

/** There is no connection. */
export function showNetworkErrorNotice(): Promise<void> {
	return showErrorToast(appStrings.noInternetConnection);
}

/** It failed, and may well work the next time. */
export function showRetryNotice(): Promise<void> {
	return showErrorToast(
		`${appStrings.somethingWentWrong}. ${appStrings.pleaseTryAgain}.`,
	);
}

export function showJobCancelledNotice(): Promise<void> {
	return showErrorToast(`${appStrings.processCancelled}.`);
}
