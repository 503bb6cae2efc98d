import { appStrings } from "../l10n/appStrings.ts";
import { localFolderExists } from "../platform/files/localFolders.ts";
import { isFirefox } from "../platform/firefox.ts";
import { isOnHomeScreen } from "../platform/homeScreen.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import { busy } from "../ui/overlay/busy.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { showMessageDialog } from "../ui/overlay/questions.tsx";

const told = "toldToKeepProjects";

/**
 * Safari forgets what a site has stored when nobody opens it for seven days, unless it is on
 * the home screen; Firefox does it when space runs out, unless the user has allowed the site to
 * keep it. Says so once, after the first project.
 */
export function tellHowToKeepProjects(): void {
	const isInSafari = isOnHomeScreen() === false;
	if (!isInSafari && !isFirefox()) return;
	if (runtimeStore.getBoolPreference(told)) return;
	const appName = "Klipora";
	const tell = () => {
		const isAtHome = !layers.open.length && !busy.isRunning;
		if (!isAtHome || !localFolderExists("projects")) return;
		for (const stop of endings) stop();
		void runtimeStore.setBoolPreference(told, true);
		const read = showMessageDialog({
			title: appStrings.keepProjectsTitle,
			message: isFirefox()
				? appStrings.keepProjectsFirefox({ appName })
				: appStrings.keepProjectsHint({ appName }),
		});
		if (isFirefox()) void read.then(() => navigator.storage.persist());
	};
	const endings = [layers, busy].map((it) => it.listen(tell));
}
