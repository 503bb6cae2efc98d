import { debugSettings } from "./stores.ts";

/** What whoever develops the app wants otherwise on this device; in released builds it would be anybody's. */
export function debugOverride(
	key: "analyticsMode" | "proOverride" | "walkthroughOverride",
): string | undefined {
	return import.meta.env.DEV
		? debugSettings.getStringPreference(key)
		: undefined;
}
