/*
 * Draws a button for each way to break, often with the text from the address in the error or the
 * log. Listening for errors comes first, then preferences, consent and following, so by the time a
 * button exists its crash is heard.
 */
import { createRoot } from "react-dom/client";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logError } from "../../platform/log/appLog.ts";
import { loadPreferences } from "../../platform/preferences/preferenceTable.ts";
import { logUncaughtErrors } from "../start/logUncaughtErrors.ts";
import { followUsage } from "./followUsage.ts";
import { setUsageConsent } from "./usageConsent.ts";

// A page that only breaks, built like the app, each time with something that a user has written.

const written = decodeURIComponent(location.hash.slice(1));

class FilmTooLongError extends Error {
	override name = "FilmTooLongError";
}

/**
 * Without clips this throws while React draws it; the cast only quiets the type checker.
 */
function Broken({ clips }: { clips?: string[] }) {
	return <p>{(clips as string[]).length}</p>;
}

/**
 * Has no end, so the stack runs out with a RangeError.
 */
const measure = (depth: number): number => 1 + measure(depth + 1);

const crashes: Record<string, () => unknown> = {
	missing: () => JSON.parse("{}").clips.push(written),
	own: () => {
		throw new FilmTooLongError(written);
	},
	rejected: () => void Promise.reject(new Error(written)),
	// Rejects with bare text, not an Error, so crashOf names the kind "string".
	text: () => void Promise.reject(written),
	refused: () => structuredClone(() => written),
	unreadable: () => {
		try {
			JSON.parse(written);
		} catch (error) {
			logError(`${written} can't be read`, error);
		}
	},
	endless: () => measure(0),
	screen: () => {
		// With this handler React passes the error here instead of reporting it to the window.
		const onUncaughtError = (error: unknown) => logError(written, error);
		createRoot(document.createElement("div"), { onUncaughtError }).render(
			<Broken />,
		);
	},
	offline: () =>
		fetch("http://localhost:1").catch((error) => logError(written, error)),
};

logUncaughtErrors();
await loadPreferences();
await setUsageConsent(true);
followUsage();
for (const [name, crash] of Object.entries(crashes)) {
	const button = document.createElement("button");
	button.textContent = name;
	button.onclick = () => {
		logAnalyticsEvent("crash_tap", { name, reason: written });
		crash();
	};
	document.body.append(button);
}
