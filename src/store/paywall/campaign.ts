import { userPreferences } from "../../platform/preferences/stores.ts";

const key = "homeOnboarding";

/** Remembers by which campaign somebody has come, if by any: home shows its tour again. */
export function noteCampaign(placement: string): void {
	if (placement.startsWith("plc_fnl_"))
		void userPreferences.setStringPreference(key, placement);
}

export const latestCampaign = (): string | undefined =>
	userPreferences.getStringPreference(key);
