import { appStrings } from "../../l10n/appStrings.ts";
import { showErrorToast } from "../overlay/toasts.ts";
import { isConnectivityError } from "./processUi.ts";

/** Devices don't always know whether they have a connection. */
const retryMs = 10_000;

/**
 * Does what takes a connection the first time, such as fetching a program. Without one, the user
 * hears of that, and it goes on as soon as there is one; fails as the work does, or when aborted.
 */
export async function onceConnected<Result>(
	work: () => Promise<Result>,
	signal: AbortSignal,
): Promise<Result> {
	for (let hasTold = false; ; hasTold = true) {
		try {
			return await work();
		} catch (error) {
			signal.throwIfAborted();
			if (!isConnectivityError(error)) throw error;
			if (!hasTold) void showErrorToast(appStrings.needsConnectionOnce);
			await mayBeConnected(signal);
			signal.throwIfAborted();
		}
	}
}

function mayBeConnected(signal: AbortSignal): Promise<void> {
	return new Promise((done) => {
		const over = new AbortController();
		const end = () => {
			clearTimeout(timer);
			over.abort();
			done();
		};
		const timer = setTimeout(end, retryMs);
		addEventListener("online", end, { signal: over.signal });
		signal.addEventListener("abort", end, { signal: over.signal });
	});
}
