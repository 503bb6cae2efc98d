import { appName } from "../l10n/appName.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { isFirefox } from "../platform/firefox.ts";
import { isOnHomeScreen } from "../platform/homeScreen.ts";

/** Whether this browser has what films are read, drawn and saved with. */
export const canEditFilms = (): boolean =>
	typeof VideoDecoder !== "undefined" &&
	typeof AudioDecoder !== "undefined" &&
	typeof OffscreenCanvas !== "undefined";

/** For those whose browser can't. */
export function howToEditFilms(): string {
	if (isOnHomeScreen() !== undefined) return appStrings.videosNeedNewerIos;
	return isFirefox()
		? appStrings.videosNeedOtherBrowser({ appName })
		: appStrings.browserCannotEdit;
}
