/*
 * Shows the debug log file, filtered and in growing portions. useLogText reads the file, masks its
 * secrets and reads again whenever the folder changes; the text is then parsed, filtered by kind
 * and query, and cut to the number of rows allowed so far. End raises that number as the reader
 * nears the bottom. Clearing empties the file and sets the shared counts back to zero.
 */
import {
	type CSSProperties,
	useCallback,
	useEffect,
	useMemo,
	useRef,
	useState,
} from "react";
import { openLocalFile, writeLocalFile } from "../platform/files/localFiles.ts";
import { watchLocalFolder } from "../platform/files/localFolders.ts";
import { logErrorCount, logWarningCount } from "../platform/log/appLog.ts";
import { type LogEntry, parseLogEntries } from "../platform/log/logEntries.ts";
import { debugLogFilePath, flushLogFile } from "../platform/log/logFile.ts";
import { IconButton } from "../ui/components/IconButton.tsx";
import { TextField } from "../ui/components/TextField.tsx";
import { Icon } from "../ui/icons/Icon.tsx";
import { showTwoActionDialog } from "../ui/overlay/questions.tsx";
import { showErrorToast, showSuccessToast } from "../ui/overlay/toasts.ts";
import page from "./ConsolePage.module.css";
import { ConsolePage } from "./ConsolePage.tsx";
import { shareText } from "./handOut.ts";
import { hideSecrets } from "./hideSecrets.ts";
import { LogCounts } from "./LogCounts.tsx";
import styles from "./LogScreen.module.css";
import {
	colorOf,
	type LogKind,
	lastingNames,
	logKinds,
	shownEntries,
} from "./shownEntries.ts";

/**
 * The size of the first portion and of each further one: 150 rows, then 300, then 450.
 */
const rowsAtOnce = 150;

/** The log as it grows, for whoever looks for a fault. */
export function LogScreen() {
	const [text, load] = useLogText();
	// The kinds switched off, so the empty set at the start shows every kind.
	const [hidden, setHidden] = useState<ReadonlySet<LogKind>>(new Set());
	const [query, setQuery] = useState("");
	const [rows, setRows] = useState(rowsAtOnce);
	// Each step is kept until its own input changes. Typing a query filters again but doesn't
	// parse the whole log again.
	const entries = useMemo(() => parseLogEntries(text), [text]);
	// Made from all entries and looked up by entry.index, not by the place in the filtered list. A
	// row so keeps its key when the filter changes.
	const names = useMemo(() => lastingNames(entries), [entries]);
	const shown = useMemo(
		() => shownEntries(entries, hidden, query),
		[entries, hidden, query],
	);

	const clear = async () => {
		const isSure = await showTwoActionDialog({
			title: "Clear Logs",
			message:
				"Are you sure you want to clear all log entries? This action cannot be undone.",
			confirmLabel: "Clear",
			dismissLabel: "Cancel",
			danger: true,
		});
		if (!isSure) return;
		try {
			// What still waits to be written should reach the file before it is emptied, or old
			// entries could turn up in it afterwards.
			await flushLogFile();
			await writeLocalFile(debugLogFilePath(), new Uint8Array());
			// Comes after the write, so if that fails the counts stay as they are along with the
			// file.
			logWarningCount.value = 0;
			logErrorCount.value = 0;
			await load();
			void showSuccessToast("Log file cleared successfully");
		} catch (error) {
			void showErrorToast(`Error clearing log file: ${error}`);
		}
	};

	return (
		<ConsolePage
			title="Logs"
			actions={
				<>
					<IconButton
						icon="share"
						label="Share"
						onClick={() => shareText("log.txt", text)}
					/>
					<IconButton icon="deleteItem" label="Delete" onClick={clear} />
					<IconButton icon="refresh" label="Refresh" onClick={load} />
				</>
			}
			tools={
				<div className={styles.tools}>
					<TextField
						icon="search"
						placeholder="Search logs..."
						value={query}
						onChange={setQuery}
						trailing={
							query && (
								<IconButton
									icon="close"
									size={18}
									label="Clear"
									onClick={() => setQuery("")}
								/>
							)
						}
					/>
					<div className={styles.filters}>
						{(Object.keys(logKinds) as LogKind[]).map((kind) => (
							<button
								key={kind}
								type="button"
								className={styles.filter}
								style={{ "--kind": logKinds[kind].color } as CSSProperties}
								aria-pressed={!hidden.has(kind)}
								onClick={() => {
									// Builds a new set, as React takes the same set for no change.
									// With A hidden, tapping B hides both, and tapping A then
									// leaves only B hidden.
									const others = [...hidden].filter((other) => other !== kind);
									setHidden(
										new Set(hidden.has(kind) ? others : [...others, kind]),
									);
								}}
							>
								{kind}
							</button>
						))}
						<span className={styles.counts}>
							<LogCounts />
						</span>
					</div>
				</div>
			}
		>
			<div className={styles.entries}>
				{shown.slice(0, rows).map((entry) => (
					<Entry key={names[entry.index]} entry={entry} />
				))}
			</div>
			{shown.length === 0 && <p className={page.empty}>No log entries</p>}
			{shown.length > rows && (
				<End onSeen={() => setRows((rows) => rows + rowsAtOnce)} />
			)}
		</ConsolePage>
	);
}

/** The file's text, whenever it changes, and what reads it now. */
function useLogText(): [string, () => Promise<void>] {
	const [text, setText] = useState("");
	// Never rejects, since a failure becomes the text on the screen. Callers can therefore leave
	// its promise alone. The text is masked here, so what the screen shares is masked too.
	const load = useCallback(async () => {
		try {
			await flushLogFile();
			const file = await openLocalFile(debugLogFilePath());
			setText(hideSecrets(await file.text()));
		} catch (error) {
			setText(`Error loading file: ${error}`);
		}
	}, []);
	useEffect(() => {
		// The watcher tells of later changes only through its callback, so the first reading is
		// started here. What it returns serves as the effect's cleanup and ends the watch when the
		// screen goes.
		void load();
		return watchLocalFolder("debug/", () => void load());
	}, [load]);
	return [text, load];
}

function Entry({ entry }: { entry: LogEntry }) {
	const [isOpen, setOpen] = useState(false);
	const { text, errorLines, stackFrames } = entry;
	const color = colorOf(entry);
	// An entry without details is plain text and can't be opened. Its empty span takes the place
	// that the chevron has in the other rows.
	if (!errorLines.length && !stackFrames.length)
		return (
			<div className={styles.entry} style={{ color }}>
				<span />
				{text}
			</div>
		);
	return (
		<>
			<button
				type="button"
				className={styles.entry}
				style={{ color }}
				aria-expanded={isOpen}
				onClick={() => setOpen(!isOpen)}
			>
				<Icon name={isOpen ? "chevronDown" : "chevronRight"} size={16} />
				{text}
			</button>
			{isOpen && errorLines.length > 0 && (
				<pre className={styles.error}>{errorLines.join("\n")}</pre>
			)}
			{isOpen && stackFrames.length > 0 && (
				<div className={styles.frames}>{stackFrames.join("\n")}</div>
			)}
		</>
	);
}

/** Long logs come piece by piece, as one reads on. */
function End({ onSeen }: { onSeen: () => void }) {
	const mark = useRef<HTMLSpanElement>(null);
	// Has no dependency list on purpose of its work: it runs after each render. A new observer
	// reports at once where the mark is, so if the added rows don't push it far enough away, the
	// next portion follows. An observer kept from before would stay silent, as the mark never left
	// its range.
	useEffect(() => {
		if (!mark.current) return;
		// The margin widens the watched area by 800 pixels, so new rows come before the reader
		// gets to the end.
		const observer = new IntersectionObserver(
			([entry]) => entry?.isIntersecting && onSeen(),
			{ rootMargin: "800px" },
		);
		observer.observe(mark.current);
		return () => observer.disconnect();
	});
	return <span ref={mark}>&nbsp;</span>;
}
