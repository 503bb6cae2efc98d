/**
 * Units in milliseconds, as Date counts them.
 */
const minute = 60_000;
const hour = 60 * minute;
const day = 24 * hour;

/** "2027-01-02 14:05:09 (3 days ago)" */
export function formatRelativeTime(time: Date, now = Date.now()): string {
	const age = now - time.getTime();
	// An age below zero, from a time in the future, passes every condition down to minutes and
	// ends as "just now".
	const days = Math.trunc(age / day);
	const [count, unit]: [number, string] =
		days > 365
			? [Math.floor(days / 365), "year"]
			: days > 30
				? [Math.floor(days / 30), "month"]
				: days >= 1
					? [days, "day"]
					: age >= hour
						? [Math.trunc(age / hour), "hour"]
						: [Math.trunc(age / minute), "minute"];
	const ago = `${count} ${unit}${count === 1 ? "" : "s"} ago`;
	const prefix = time.toISOString().slice(0, 19).replace("T", " ");
	return `${prefix} (${count > 0 ? ago : "just now"})`;
}
