import { debugOverride } from "../../platform/preferences/debugOverride.ts";
import { userPreferences } from "../../platform/preferences/stores.ts";

const key = "usagePhone";
const refused = "none";

/** By which the makers tell phones apart; nothing unless the user lets the app tell them anything. */
export function usagePhone(): string | undefined {
	const mode = debugOverride("analyticsMode");
	if (mode) return mode === "enabled" ? "developer" : undefined;
	const phone = userPreferences.getStringPreference(key);
	return phone === refused ? undefined : phone;
}

export const isUsageDecided = (): boolean =>
	userPreferences.getStringPreference(key) !== undefined;

export const setUsageConsent = (agrees: boolean): Promise<void> =>
	userPreferences.setStringPreference(
		key,
		agrees ? crypto.randomUUID() : refused,
	);
