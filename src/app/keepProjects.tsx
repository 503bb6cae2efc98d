import { appStrings } from "../l10n/appStrings.ts";
import { localFolderExists } from "../platform/files/localFolders.ts";
import { isOnHomeScreen } from "../platform/homeScreen.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import { busy } from "../ui/overlay/busy.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { showMessageDialog } from "../ui/overlay/questions.tsx";

const told = "toldToKeepProjects";

/**
 * Safari forgets what a site has stored when nobody opens it for seven days, unless it is on
 * the home screen: says so once, after the first project.
 */
export function tellHowToKeepProjects(): void {
	if (isOnHomeScreen() !== false || runtimeStore.getBoolPreference(told))
		return;
	const tell = () => {
		const isAtHome = !layers.open.length && !busy.isRunning;
		if (!isAtHome || !localFolderExists("projects")) return;
		for (const stop of endings) stop();
		void runtimeStore.setBoolPreference(told, true);
		void showMessageDialog({
			title: appStrings.keepProjectsTitle,
			message: appStrings.keepProjectsHint({ appName: "Klipora" }),
		});
	};
	const endings = [layers, busy].map((it) => it.listen(tell));
}
