import { appName } from "../../l10n/appName.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { isDiskFull, NoStorageError } from "../../platform/files/fileErrors.ts";
import { logError, logInfo, logWarning } from "../../platform/log/appLog.ts";
import { busy } from "../overlay/busy.ts";
import { dismissKeyboard } from "../overlay/dismissKeyboard.ts";
import {
	showGenericErrorToast,
	showJobCancelledNotice,
	showNetworkErrorNotice,
	showRetryNotice,
} from "../overlay/notices.ts";
import { showErrorToast } from "../overlay/toasts.ts";
import { JobCancelledError, UserMessageError } from "./uiErrors.ts";

/** A delay for what goes on beside whatever the user does next. */
export const neverCovers = 2 ** 31 - 1;

interface ProcessOptions {
	/** What the processing overlay says meanwhile. */
	label?: string;
	/** Milliseconds until the overlay shows; a shorter action never shows it. */
	delay?: number;
	/** Hears after a failure whether the way is free now, so that the action may be tried again. */
	onError?: (passed: boolean) => void | Promise<void>;
	/** Hands the failure to the caller instead of telling the user. */
	rethrow?: boolean;
}

/**
 * Runs something that the user asked for: shows that it is running when it
 * takes a moment, and tells them when it fails. The action may report how far it
 * is, from 0 to 1. What it opens (a dialog, a screen) stays usable. Resolves with its result, or with nothing after a failure.
 */
export async function processUi<T>(
	action: (report: (progress: number) => void) => Promise<T>,
	{ label, delay = 100, onError, rethrow = false }: ProcessOptions = {},
): Promise<T | undefined> {
	queueMicrotask(dismissKeyboard);
	const run = busy.begin(label, delay);
	try {
		return await action(run.report);
	} catch (error) {
		run.end();
		if (rethrow) throw error;
		const passed = await handleProcessUiError(error);
		await onError?.(passed);
		return undefined;
	} finally {
		run.end();
	}
}

/** The same for what is done for its own sake: tells whether it was. */
export async function succeeds(
	action: (report: (progress: number) => void) => Promise<unknown>,
): Promise<boolean> {
	const isDone = await processUi(async (report) => {
		await action(report);
		return true;
	});
	return isDone ?? false;
}

/**
 * Answers a kind of failure that a part of the app knows (signing in, credits):
 * true when the way is free now, false when not, nothing for other failures.
 */
type ErrorReaction = (error: unknown) => Promise<boolean> | undefined;

const reactions: ErrorReaction[] = [];

export function addErrorReaction(reaction: ErrorReaction): void {
	reactions.push(reaction);
}

/**
 * Tells the user of a failure in the way that suits it; true when they may go on after all.
 * `explain` shows what was written for them.
 */
export async function handleProcessUiError(
	error: unknown,
	explain: (message: string) => unknown = showErrorToast,
): Promise<boolean> {
	for (const reaction of reactions) {
		const answer = reaction(error);
		if (answer) return answer;
	}
	if (error instanceof JobCancelledError) {
		logWarning("User cancelled job");
		void showJobCancelledNotice();
	} else if (error instanceof DOMException && error.name === "AbortError") {
		// A picker or a prompt that the user closed: they know.
		logInfo("User closed a prompt");
	} else if (error instanceof UserMessageError) {
		logInfo(`Prompter exception: ${error.message}`);
		explain(error.message);
	} else if (isDiskFull(error)) {
		// The engines write files, too.
		logWarning("No space left", error);
		void showErrorToast(appStrings.noSpaceLeft);
	} else if (error instanceof NoStorageError) {
		logWarning("Nothing can be stored", error);
		void showErrorToast(appStrings.privateWindow({ appName }));
	} else if (isConnectivityError(error)) {
		logWarning(`Cloud connectivity error: ${error.name}`, error);
		logAnalyticsEvent("cloud_func_fail", { code: error.code });
		void (error.code === "timeout"
			? showRetryNotice()
			: showNetworkErrorNotice());
	} else {
		logError("processUI ERROR", error);
		void showGenericErrorToast();
	}
	return false;
}

export function isConnectivityError(
	error: unknown,
): error is Error & { code: "network-error" | "timeout" } {
	const code = error instanceof Error && "code" in error && error.code;
	return code === "network-error" || code === "timeout";
}
