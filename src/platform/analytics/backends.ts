import type { ValueNotifier } from "../notifier.ts";

export type EventParameters = Record<string, string | number>;

export interface Revenue {
	amount: number;
	currency?: string;
}

/** A service that measures how the app is used. None is built in. */
export interface AnalyticsBackend {
	readonly name: string;
	/** Turns true once the service has started. */
	readonly ready: ValueNotifier<boolean>;
	logEvent(
		name: string,
		parameters?: EventParameters,
		revenue?: Revenue,
	): Promise<void>;
	logScreenView(screenName: string): Promise<void>;
	/** Gets the user's id, or none after signing out; nothing else about them. */
	setUserId(id: string | undefined): Promise<void>;
}

/** All services, in the order in which they were added at the start. */
export const analyticsBackends: AnalyticsBackend[] = [];

/** Runs `action` at once, or when the service becomes ready. */
export function runWhenAnalyticsReady(
	{ ready }: AnalyticsBackend,
	action: () => void,
): void {
	if (ready.value) {
		action();
		return;
	}
	const stop = ready.listen(() => {
		stop();
		action();
	});
}
