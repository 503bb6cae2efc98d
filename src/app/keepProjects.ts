import { appName } from "../l10n/appName.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { localFolderExists } from "../platform/files/localFolders.ts";
import { isFirefox } from "../platform/firefox.ts";
import { isOnHomeScreen } from "../platform/homeScreen.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import { showMessageDialog } from "../ui/overlay/questions.tsx";
import type { Concern } from "./speakUp.ts";

const told = "toldToKeepProjects";

/**
 * Safari forgets what a site has stored when nobody opens it for seven days, unless it is on
 * the home screen; Firefox does it when space runs out, unless the user has allowed the site to
 * keep it. Says so once, after the first project.
 */
export const keepProjects: Concern = {
	cannotWait: true,
	isDue() {
		const isInSafari = isOnHomeScreen() === false;
		if (!isInSafari && !isFirefox()) return false;
		return (
			!runtimeStore.getBoolPreference(told) && localFolderExists("projects")
		);
	},
	async say() {
		void runtimeStore.setBoolPreference(told, true);
		await showMessageDialog({
			title: appStrings.keepProjectsTitle,
			message: isFirefox()
				? appStrings.keepProjectsFirefox({ appName })
				: appStrings.keepProjectsHint({ appName }),
		});
		if (isFirefox()) await navigator.storage.persist();
	},
};
