/** One line of the log file that stands for itself, with what belongs to it. */
export interface LogEntry {
	/** As in the file, marks included. */
	text: string;
	errorLines: string[];
	stackFrames: string[];
	/** Counted from 0. */
	index: number;
}

const isErrorLine = (line: string) => /^\s+<E>/.test(line);
const isStackLine = (line: string) =>
	/<STACK_START>|<STACK_END>|<ST>/.test(line);

/** Cuts the log file into its entries, in the order of the file: the newest comes first. */
export function parseLogEntries(text: string): LogEntry[] {
	const lines = text.split("\n");
	const entries: LogEntry[] = [];
	lines.forEach((line, at) => {
		if (!line.trim() || isStackLine(line)) return;
		if (isErrorLine(line)) {
			entries.at(-1)?.errorLines.push(line.replace("<E>", "").trim());
			return;
		}
		entries.push({
			text: line,
			errorLines: [],
			stackFrames: framesAfter(lines, at),
			index: entries.length,
		});
	});
	return entries;
}

/** Those of the stack that follows an entry's line, or the lines of its error. */
function framesAfter(lines: readonly string[], entryAt: number): string[] {
	let at = entryAt + 1;
	// An error's text may have empty lines.
	while (at < lines.length && (!lines[at] || isErrorLine(lines[at] as string)))
		at++;
	if (!lines[at]?.includes("<STACK_START>")) return [];
	const frames: string[] = [];
	for (at++; at < lines.length && !lines[at]?.includes("<STACK_END>"); at++)
		if (lines[at]?.includes("<ST>"))
			frames.push((lines[at] as string).replace("<ST>", "").trim());
	return frames;
}
