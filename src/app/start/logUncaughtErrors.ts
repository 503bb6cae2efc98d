import { logError } from "../../platform/log/appLog.ts";

/** What nobody else has met. */
export function logUncaughtErrors(): void {
	addEventListener("error", ({ error, message }) => {
		// Only says that sizes settle with the next picture.
		if (message.startsWith("ResizeObserver loop")) return;
		logError("Uncaught error", error ?? message);
	});
	addEventListener("unhandledrejection", ({ reason }) =>
		logError("Unhandled rejection", reason),
	);
}
