/*
 * Shows the log's warning and error counts as two badges that follow their notifiers.
 */
import { logErrorCount, logWarningCount } from "../platform/log/appLog.ts";
import { classNames } from "../ui/components/classNames.ts";
import { useValue } from "../ui/useNotifier.ts";
import styles from "./LogCounts.module.css";

/** How many warnings and errors there were since somebody has looked. */
export function LogCounts() {
	const warnings = useValue(logWarningCount);
	const errors = useValue(logErrorCount);
	return (
		<>
			<Count kind="warnings" count={warnings} />
			<Count kind="errors" count={errors} />
		</>
	);
}

function Count({
	kind,
	count,
}: {
	kind: "warnings" | "errors";
	count: number;
}) {
	// Nothing is drawn for zero. From 100 on the badge reads "99+", while its label for screen
	// readers keeps the exact number.
	if (!count) return null;
	return (
		<span
			className={classNames(styles.count, styles[kind])}
			role="img"
			aria-label={`${count} ${kind}`}
		>
			{count < 100 ? count : "99+"}
		</span>
	);
}
