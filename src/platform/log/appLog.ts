import { ValueNotifier } from "../notifier.ts";
import { recordDebugEvent } from "./agentMode.ts";
import { writeLogEntry } from "./logFile.ts";
import { formatLogLine, type LogLevel } from "./logFormat.ts";

/** How many warnings and errors there were; a reader may set them back to 0. */
export const logWarningCount = new ValueNotifier(0);
export const logErrorCount = new ValueNotifier(0);

/** Where crash reports go, once something takes them. */
export const crashHooks = {
	record: (_error: unknown, _stack: string): void => {},
};

/** Something went wrong that someone should mend. */
export function logError(message: string, error?: unknown): void {
	appLog("error", message, error);
}

/** Something went wrong that the app could live with. */
export function logWarning(message: string, error?: unknown): void {
	appLog("warning", message, error);
}

export function logInfo(message: string): void {
	appLog("info", message);
}

export function logDebug(message: string): void {
	appLog("debug", message);
}

/**
 * The four calls above, for the module named `tag`. The build puts this in
 * place of their import, so that each entry names the file that wrote it.
 */
export function logFrom(tag: string) {
	const at = (level: LogLevel) => (message: string, error?: unknown) =>
		appLog(level, message, error, tag);
	return {
		logError: at("error"),
		logWarning: at("warning"),
		logInfo: at("info"),
		logDebug: at("debug"),
	};
}

function appLog(
	level: LogLevel,
	message: string,
	error?: unknown,
	tag = "app",
): void {
	const isError = level === "error";
	const stack = isError ? stackOf(error) : undefined;
	if (printed.has(level)) printToConsole(level, `[${tag}] ${message}`, error);
	if (isError) crashHooks.record(error, stack ?? "");
	if (isError || level === "warning") {
		const count = isError ? logErrorCount : logWarningCount;
		setTimeout(() => {
			count.value++;
		});
		recordDebugEvent("logs", {
			level,
			tag,
			text: message,
			...(error !== undefined && { error: String(error) }),
			...(isError && { stackTrace: stack }),
		});
	}
	writeLogEntry(formatLogLine(level, message, tag, error, stack));
}

/** Where the error came from, or else who logs it. */
function stackOf(error: unknown): string {
	const own = error instanceof Error ? framesOf(error.stack) : [];
	// What the browser itself refuses often names no place.
	if (own.length) return own.join("\n");
	const here = new Error();
	Error.captureStackTrace?.(here, appLog);
	// The first is the call that was used, such as `logError`.
	return framesOf(here.stack).slice(1).join("\n");
}

/** What stands before the first frame repeats the error. */
function framesOf(stack = ""): string[] {
	return stack.split("\n").filter((line) => /^\s*at |@/.test(line));
}

/** What the console shows: nothing in released builds, and little in tests. */
const printed: ReadonlySet<LogLevel> = new Set(
	!import.meta.env?.DEV
		? []
		: import.meta.env.MODE === "test"
			? ["error", "warning"]
			: ["error", "warning", "info", "debug"],
);

function printToConsole(level: LogLevel, text: string, error: unknown): void {
	const print = {
		error: console.error,
		warning: console.warn,
		info: console.info,
		debug: console.debug,
	}[level];
	if (error === undefined) print(text);
	else print(text, error);
}
