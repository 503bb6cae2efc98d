import { debugSettings } from "../platform/preferences/stores.ts";

export type ConfigValue = boolean | number | string;

const key = "remoteConfigOverrides";

/** What this device takes instead of the server's values. */
export const overrides = () =>
	(debugSettings.getMapPreference(key) ?? {}) as Record<string, ConfigValue>;

/** Without a value, the server's counts again. */
export async function setOverride(
	name: string,
	value?: ConfigValue,
): Promise<void> {
	await debugSettings.setMapEntry(key, name, value);
	if (!Object.keys(overrides()).length) await clearOverrides();
}

export const clearOverrides = () => debugSettings.removePreference(key);
