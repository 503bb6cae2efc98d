import { appStrings } from "../../l10n/appStrings.ts";
import { logScreen } from "../../platform/analytics/logAnalyticsEvent.ts";
import { showTextInputDialog } from "../../ui/overlay/questions.tsx";

const longestPrompt = 1000;

/** What the user would have a model make, in their own words. */
export function askForWish(text?: string): Promise<string | undefined> {
	void logScreen("aivid_prompt");
	return showTextInputDialog({
		title: appStrings.describeChange,
		text,
		maxLength: longestPrompt,
		rows: 3,
	});
}
