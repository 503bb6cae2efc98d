import { userPreferences } from "../preferences/stores.ts";
import { analyticsFunnelContext, setFunnelContext } from "./funnelContext.ts";

/** Which feature is in use, such as the open tool; every event tells it. */
export function setCurrentFeature(feature: string | undefined): void {
	if (feature) setLastFeature(feature);
	else setFunnelContext({ feat: undefined });
}

/** The feature that was used last is known after a restart, too. */
function setLastFeature(feature: string): void {
	if (feature === analyticsFunnelContext().feat) return;
	setFunnelContext({ feat: feature });
	void userPreferences.setStringPreference("last_feat", feature);
}
