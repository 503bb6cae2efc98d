export type LogLevel = "debug" | "info" | "warning" | "error";

const marks: Record<LogLevel, string> = {
	debug: "<D>",
	info: "<I>",
	warning: "<W>",
	error: "<E>",
};

const two = (value: number) => String(value).padStart(2, "0");

/** One entry of the log file, with its line break. The log viewer reads these marks. */
export function formatLogLine(
	level: LogLevel,
	message: string,
	tag: string,
	error?: unknown,
	stack?: string,
	time = new Date(),
): string {
	const clock = [time.getHours(), time.getMinutes(), time.getSeconds()];
	let text = `${marks[level]} (${clock.map(two).join(":")}) [${tag}] ${message}`;
	if (error !== undefined && error !== null)
		text += `\n${textOf(error)
			.split("\n")
			.map((line) => line && ` <E> ${line}`)
			.join("\n")}`;
	const frames = stack?.split("\n").filter(Boolean) ?? [];
	if (frames.length)
		text += `\n <STACK_START>\n${frames.map((frame) => ` <ST> ${frame}`).join("\n")}\n <STACK_END>`;
	return `${text}\n`;
}

/** What users read of an error often hides what has led to it. */
function textOf(error: unknown, depth = 0): string {
	const cause = error instanceof Error ? error.cause : undefined;
	if (cause === undefined || depth > 4) return String(error);
	return `${error}\nCaused by ${textOf(cause, depth + 1)}`;
}

/** The line that begins a day in the log file. */
export function logDaySeparator(date: Date): string {
	const rule = "━".repeat(20);
	return `${rule} ${dayOf(date)} ${rule}\n`;
}

/** "2025-03-07", in local time. */
export function dayOf(date: Date): string {
	return `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;
}
