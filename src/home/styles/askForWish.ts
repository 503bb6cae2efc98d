import { appStrings } from "../../l10n/appStrings.ts";
import { showTextInputDialog } from "../../ui/overlay/questions.tsx";

const longestPrompt = 1000;

/** What the user would have a model make, in their own words. */
export const askForWish = (text?: string): Promise<string | undefined> =>
	showTextInputDialog({
		title: appStrings.describeChange,
		text,
		maxLength: longestPrompt,
		rows: 3,
	});
