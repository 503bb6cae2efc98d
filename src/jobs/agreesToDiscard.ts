import { appStrings } from "../l10n/appStrings.ts";
import { showTwoActionDialog } from "../ui/overlay/questions.tsx";

/** Asks before something is lost that the server has made, mostly for credits. */
export const agreesToDiscard = (): Promise<boolean> =>
	showTwoActionDialog({
		title: appStrings.discardResultQuestion,
		confirmLabel: appStrings.discard,
		danger: true,
	});
