import { InitGate } from "../../platform/initGate.ts";
import { runtimeStore } from "../../platform/preferences/stores.ts";
import { keepStill } from "../../ui/whenStill.ts";

const key = "tour";

/** Whether somebody opens the app for the first time. Not where nothing can be remembered: every time would be the first. */
function isFirstVisit(): boolean {
	if (runtimeStore.getDateTimePreference("appInstallTime")) return false;
	try {
		return !localStorage.getItem(key);
	} catch {
		return false;
	}
}

/** Whoever follows a link wants what that leads to; some only say where people come from, or their language. */
const isLedElsewhere = () =>
	[...new URLSearchParams(location.search).keys()].some(
		(name) => name !== "locale" && !name.startsWith("utm_"),
	);

/** Shows the tour to whoever is new, once. Resolves when it is in sight, or won't come. */
export async function showFirstTour(): Promise<void> {
	if (!isFirstVisit() || isLedElsewhere()) return;
	// Before it is shown: whatever happened in it, nobody is held up by it again.
	localStorage.setItem(key, "seen");
	const timeLimitSeconds = 5;
	// The films of home, which nobody sees yet, would hold it up on a slow phone.
	keepStill(timeLimitSeconds * 1000);
	const patience = new InitGate({ name: "tour", timeLimitSeconds });
	let isLate = false;
	await patience.runWithTimeout(
		async () => {
			const { showWalkthrough } = await import("./showWalkthrough.tsx");
			await showWalkthrough("plc_onboarding", () => !isLate);
		},
		() => {
			// The user is at home by then.
			isLate = true;
		},
	);
}
