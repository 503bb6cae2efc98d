import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { userPreferences } from "../platform/preferences/stores.ts";
import { applyThemeMode } from "../ui/theme/theme.ts";

/** Dark, unless the user chose light. */
export function isDarkModeSetting(): boolean {
	return userPreferences.getBoolPreference("isDarkMode", true);
}

function setDarkModeSetting(dark: boolean): Promise<void> {
	return userPreferences.setBoolPreference("isDarkMode", dark);
}

/** Changes the appearance of the whole app, here and in other tabs. */
export async function switchAppearance(): Promise<void> {
	const wasDark = isDarkModeSetting();
	await setDarkModeSetting(!wasDark);
	logAnalyticsEvent("set_appear_change", { value: wasDark ? "dark" : "light" });
}

/** Shows the app in the stored appearance, from now on. */
export function followAppearance(): void {
	const apply = () => {
		const mode = isDarkModeSetting() ? "dark" : "light";
		if (document.documentElement.dataset.theme !== mode) applyThemeMode(mode);
		rememberForSplash(mode);
	};
	userPreferences.listen(apply);
	apply();
}

/** The next start's splash cannot wait for the database. */
function rememberForSplash(mode: string): void {
	try {
		localStorage.setItem("theme", mode);
	} catch {
		// Where nothing may be kept, the splash stays dark.
	}
}
