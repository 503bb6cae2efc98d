import { useEffect } from "react";
import { logScreen } from "../../platform/analytics/logAnalyticsEvent.ts";

/** Tells analytics that a screen is open, by the name that it has there. */
export const useLogScreen = (name: string): void =>
	useEffect(() => void logScreen(name), [name]);
