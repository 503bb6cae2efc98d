import { conversions } from "../editor/jobs/conversions.ts";
import { logError } from "../platform/log/appLog.ts";
import type { Notifier } from "../platform/notifier.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import { busy } from "../ui/overlay/busy.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { overlayPanel } from "../ui/overlay/overlayPanel.ts";

/** Something that the app tells or asks without having been asked. */
export interface Concern {
	/** Whether there is a reason for it now. */
	isDue: () => boolean;
	/** Resolves once the user has answered. */
	say: () => Promise<unknown>;
	/** What may make it due besides the user's coming home. */
	news?: Notifier;
	/** Who has the app since today hears nothing else. */
	cannotWait?: boolean;
	/** It goes on with what the user was doing, and comes however little the app has been silent. */
	goesOn?: boolean;
}

const key = "spokeUpAt";
const quietMs = 12 * 3600_000;
const newcomerMs = 24 * 3600_000;

const since = (date: Date | undefined) =>
	date ? Math.abs(Date.now() - date.getTime()) : Number.POSITIVE_INFINITY;

/** Whether anything runs that the user waits for. */
export const isWorking = () =>
	busy.isRunning || conversions.running.value.length > 0;

/**
 * The one place where the app speaks up by itself: when the user comes home and rests, it
 * says the first of these that is due, and then only what goes on for half a day.
 */
export function speakUp(concerns: readonly Concern[]): void {
	// Where nothing can be stored, once is enough as well.
	let spokeAt: Date | undefined;
	// Whoever has just answered something is left alone.
	let hasAnswered = false;
	layers.observe((_, { options }) => {
		hasAnswered = options.kind === "dialog" || options.kind === "sheet";
	});
	const look = () => {
		if (hasAnswered || layers.open.length > 0 || isWorking()) return;
		if (document.hidden) return;
		// Another tab may have been the last.
		const lastTimes = [spokeAt, runtimeStore.getDateTimePreference(key)];
		const isQuiet =
			overlayPanel.value !== undefined ||
			lastTimes.some((at) => since(at) < quietMs);
		const installedAt = runtimeStore.getDateTimePreference("appInstallTime");
		const isNewcomer = !installedAt || since(installedAt) < newcomerMs;
		const due = concerns.find(
			({ goesOn, cannotWait, isDue }) =>
				(goesOn || (!isQuiet && (cannotWait || !isNewcomer))) && isDue(),
		);
		if (!due) return;
		spokeAt = new Date();
		void runtimeStore.setDateTimePreference(key, spokeAt);
		due.say().catch((error) => logError("The app can't say something", error));
	};
	const news = concerns.flatMap((concern) => concern.news ?? []);
	for (const it of [layers, busy, conversions.running, overlayPanel, ...news])
		it.listen(look);
	document.addEventListener("visibilitychange", look);
	look();
}
