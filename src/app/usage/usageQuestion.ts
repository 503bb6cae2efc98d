import { appLocale } from "../../l10n/appLocale.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { languageTag } from "../../l10n/locales.ts";
import { localFolderExists } from "../../platform/files/localFolders.ts";
import { showTwoActionDialog } from "../../ui/overlay/questions.tsx";
import { openPage } from "../../ui/routes/openPage.ts";
import type { Concern } from "../speakUp.ts";
import {
	isUsageDecided,
	setUsageConsent,
	usageReceivers,
} from "./usageConsent.ts";

export const receiversInWords = (): string =>
	new Intl.ListFormat(languageTag(appLocale.value)).format(usageReceivers());

/**
 * Asks whether the makers may know what breaks and what is used, once for those who would get it,
 * and only who has made something.
 */
export const usageQuestion: Concern = {
	isDue: () => !isUsageDecided() && localFolderExists("projects"),
	async say() {
		const agrees = await showTwoActionDialog({
			title: appStrings.consentTitle,
			message: `${appStrings.usageQuestion} ${appStrings.usageGoesTo({ receivers: receiversInWords() })}`,
			more: {
				label: appStrings.privacyPolicy,
				onClick: () => void openPage("privacy-policy"),
			},
			confirmLabel: appStrings.consentAccept,
			dismissLabel: appStrings.consentRequiredOnly,
		});
		await setUsageConsent(agrees);
	},
};
