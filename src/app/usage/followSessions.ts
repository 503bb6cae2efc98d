import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";

/** Notes when the user turns to the app, and when away from it. */
export function followSessions(): void {
	document.addEventListener("visibilitychange", () =>
		logAnalyticsEvent(document.hidden ? "sess_app_done" : "sess_app_start"),
	);
}
