import { appName } from "../l10n/appName.ts";
import { processUi } from "../ui/process/processUi.ts";

export const canShareApp = () => "share" in navigator;

/** Hands the app's address to whom the user chooses. Call it straight from a tap. */
export function shareApp(): void {
	void processUi(() =>
		navigator.share({ title: appName, url: location.origin }),
	);
}
