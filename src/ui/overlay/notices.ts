import { appLocale } from "../../l10n/appLocale.ts";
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
		sentences(appStrings.somethingWentWrong, appStrings.pleaseTryAgain),
	);
}

export function showJobCancelledNotice(): Promise<void> {
	return showErrorToast(sentences(appStrings.processCancelled));
}

/** What ends a sentence and what parts it from the next, where that isn't ". ". */
const sentenceEnds: Readonly<Record<string, readonly [string, string]>> = {
	hi: ["।", " "],
	ja: ["。", ""],
	th: ["", " "],
	zh: ["。", ""],
};

function sentences(...texts: string[]): string {
	const language = appLocale.value.slice(0, 2);
	const [end, gap] = sentenceEnds[language] ?? [".", " "];
	return texts.map((text) => text + end).join(gap);
}
