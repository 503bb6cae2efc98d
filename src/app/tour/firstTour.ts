import { runtimeStore } from "../../platform/preferences/stores.ts";

const key = "tour";

/** Whether somebody opens the app for the first time. Not where nothing can be remembered: every time would be the first. */
export function isFirstVisit(): boolean {
	if (runtimeStore.getDateTimePreference("appInstallTime")) return false;
	try {
		return !localStorage.getItem(key);
	} catch {
		return false;
	}
}

/** Shows the tour to whoever is new, once. Resolves when it is closed. */
export async function showFirstTour(): Promise<void> {
	if (!isFirstVisit()) return;
	// Before it is shown: whatever happened in it, nobody is held up by it again.
	localStorage.setItem(key, "seen");
	const { showWalkthrough } = await import("./showWalkthrough.tsx");
	await showWalkthrough("plc_onboarding");
}
