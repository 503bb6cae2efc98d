import { getRemoteConfigString } from "../../backend/remoteConfig/remoteConfig.ts";
import { openPage } from "../../home/about/openPage.ts";
import { appLocale } from "../../l10n/appLocale.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { languageTag } from "../../l10n/locales.ts";
import { localFolderExists } from "../../platform/files/localFolders.ts";
import { showTwoActionDialog } from "../../ui/overlay/questions.tsx";
import type { Concern } from "../speakUp.ts";
import { isUsageDecided, setUsageConsent } from "./usageConsent.ts";

/** Who gets what is told. */
function receivers(): string {
	const service = getRemoteConfigString("usage_service", "");
	const names = ["Brennolt", ...(service ? [service] : [])];
	return new Intl.ListFormat(languageTag(appLocale.value)).format(names);
}

/** Asks once whether the makers may know what breaks and what is used, and only who has made something. */
export const usageQuestion: Concern = {
	isDue: () => !isUsageDecided() && localFolderExists("projects"),
	async say() {
		const agrees = await showTwoActionDialog({
			title: appStrings.consentTitle,
			message: `${appStrings.usageQuestion} ${appStrings.usageGoesTo({ receivers: receivers() })}`,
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
