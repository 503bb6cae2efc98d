import { recordDebugEvent } from "../log/agentMode.ts";
import { logError, logWarning } from "../log/appLog.ts";
import {
	type AnalyticsBackend,
	analyticsBackends,
	type EventParameters,
	type Revenue,
	runWhenAnalyticsReady,
} from "./backends.ts";
import { analyticsFunnelContext } from "./funnelContext.ts";

/** Tells all analytics services what the user did. It never fails. */
export function logAnalyticsEvent(
	name: string,
	parameters?: Record<string, unknown>,
	revenue?: Revenue,
): void {
	const merged = withFunnelContext(parameters);
	recordDebugEvent("analytics", { name, ...merged });
	for (const backend of analyticsBackends)
		runWhenAnalyticsReady(
			backend,
			() => void send(backend, name, merged, revenue),
		);
}

/** Tells the services that are ready that a screen opened. */
export async function logScreen(screenName: string): Promise<void> {
	const context = withFunnelContext();
	recordDebugEvent("analytics", { name: screenName, screen: true, ...context });
	const ready = analyticsBackends.filter((backend) => backend.ready.value);
	await Promise.all(
		ready.map(async (backend) => {
			try {
				await send(backend, `screen_${screenName}`, context);
				await backend.logScreenView(screenName);
			} catch (error) {
				logError(`Failed to logScreen: ${backend.name}`, error);
			}
		}),
	);
}

function withFunnelContext(
	parameters?: Record<string, unknown>,
): Record<string, unknown> | undefined {
	const all = { ...analyticsFunnelContext(), ...parameters };
	return Object.keys(all).length ? all : parameters;
}

async function send(
	backend: AnalyticsBackend,
	name: string,
	parameters?: Record<string, unknown>,
	revenue?: Revenue,
): Promise<void> {
	try {
		await backend.logEvent(name, parameters && plain(parameters), revenue);
	} catch (error) {
		logError(`Failed to logEvent: ${name}`, error);
	}
}

/** The services take texts and numbers only. */
function plain(parameters: Record<string, unknown>): EventParameters {
	const result: EventParameters = {};
	for (const [key, value] of Object.entries(parameters)) {
		if (typeof value === "string" || typeof value === "number")
			result[key] = value;
		else {
			if (typeof value !== "boolean")
				logWarning(
					`Invalid parameter value type: ${value} for key: ${key}. Converting to string.`,
				);
			result[key] = String(value);
		}
	}
	return result;
}
