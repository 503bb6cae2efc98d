import { appStrings } from "../../l10n/appStrings.ts";
import { localFolderExists } from "../../platform/files/localFolders.ts";
import { showTwoActionDialog } from "../../ui/overlay/questions.tsx";
import type { Concern } from "../speakUp.ts";
import { isUsageDecided, setUsageConsent } from "./usageConsent.ts";

/** Asks once whether the makers may know what breaks and what is used, and only who has made something. */
export const usageQuestion: Concern = {
	isDue: () => !isUsageDecided() && localFolderExists("projects"),
	async say() {
		const agrees = await showTwoActionDialog({
			title: appStrings.consentTitle,
			message: appStrings.usageQuestion,
			confirmLabel: appStrings.consentAccept,
			dismissLabel: appStrings.consentRequiredOnly,
		});
		await setUsageConsent(agrees);
	},
};
