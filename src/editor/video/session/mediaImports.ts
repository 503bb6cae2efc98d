import { logError } from "../../../platform/log/appLog.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";

/**
 * Why picked media could not be copied into the app: tell the user, for it is gone when
 * the page is closed. Undefined while all copies succeed.
 */
export const mediaImportError = new ValueNotifier<unknown>(undefined);

const running = new Set<Promise<void>>();

/** Media can be edited while it is being copied; until then the page should stay open. */
export function watchMediaImport(stored: Promise<void>): void {
	if (!running.size) window.addEventListener("beforeunload", askToStay);
	running.add(stored);
	stored
		.catch((error) => {
			logError("Picked media could not be stored", error);
			mediaImportError.value = error;
		})
		.finally(() => {
			running.delete(stored);
			if (!running.size) window.removeEventListener("beforeunload", askToStay);
		});
}

function askToStay(event: BeforeUnloadEvent): void {
	event.preventDefault();
}
