import { getRemoteConfigString } from "../../backend/remoteConfig/remoteConfig.ts";
import { debugOverride } from "../../platform/preferences/debugOverride.ts";
import { userPreferences } from "../../platform/preferences/stores.ts";

const key = "usagePhone";
const refused = "none";
/** To whom the user has agreed. */
const receiversKey = "usageReceivers";
/** All phones of those who try the app out. */
const developer = "00000000-0000-4000-8000-000000000000";

/** Who gets what is told: whoever runs this server, and the service that they use. */
export function usageReceivers(): string[] {
	const service = getRemoteConfigString("usage_service", "");
	return [location.hostname, ...(service ? [service] : [])];
}

/** By which the makers tell phones apart; nothing unless the user lets the app tell them anything. */
export function usagePhone(): string | undefined {
	const mode = debugOverride("analyticsMode");
	if (mode) return mode === "enabled" ? developer : undefined;
	const phone = userPreferences.getStringPreference(key);
	return phone === refused || !isUsageDecided() ? undefined : phone;
}

/** Whether the user has yet to answer. */
export const isUsageOpen = (): boolean =>
	!debugOverride("analyticsMode") && !isUsageDecided();

/** A yes holds for those who were named; a no for everybody. */
export function isUsageDecided(): boolean {
	const phone = userPreferences.getStringPreference(key);
	if (!phone || phone === refused) return phone === refused;
	const named = userPreferences.getStringListPreference(receiversKey) ?? [];
	return usageReceivers().every((receiver) => named.includes(receiver));
}

export async function setUsageConsent(agrees: boolean): Promise<void> {
	await userPreferences.setStringListPreference(receiversKey, usageReceivers());
	await userPreferences.setStringPreference(
		key,
		agrees ? crypto.randomUUID() : refused,
	);
}
