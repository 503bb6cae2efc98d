import { appStrings } from "../../l10n/appStrings.ts";
import { localFolderExists } from "../../platform/files/localFolders.ts";
import { runtimeStore } from "../../platform/preferences/stores.ts";
import { busy } from "../../ui/overlay/busy.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import { showTwoActionDialog } from "../../ui/overlay/questions.tsx";
import { isUsageDecided, setUsageConsent } from "./usageConsent.ts";

const dayMs = 24 * 3600_000;

/**
 * Asks once whether the makers may know what breaks and what is used: at home, and only who
 * has made something and come back to the app another day.
 */
export function askForUsage(): void {
	if (isUsageDecided()) return;
	const installed = runtimeStore.getDateTimePreference("appInstallTime");
	if (!installed || Date.now() - installed.getTime() < dayMs) return;
	const ask = async () => {
		const isAtHome = !layers.open.length && !busy.isRunning;
		if (!isAtHome || !localFolderExists("projects")) return;
		for (const stop of endings) stop();
		if (isUsageDecided()) return;
		const agrees = await showTwoActionDialog({
			title: appStrings.consentTitle,
			message: appStrings.usageQuestion,
			confirmLabel: appStrings.consentAccept,
			dismissLabel: appStrings.consentRequiredOnly,
		});
		await setUsageConsent(agrees);
	};
	const endings = [layers, busy].map((it) => it.listen(ask));
	void ask();
}
