/*
 * Checks the wording at the borders between units.
 */
import { expect, test } from "vitest";
import { formatRelativeTime } from "./relativeTime.ts";

// 365 days still count in months, 365 / 30 rounded down to 12; one day more makes a year.
test.each([
	[-5, "just now"],
	[59, "just now"],
	[90 * 60, "1 hour ago"],
	[30 * 86_400, "30 days ago"],
	[45 * 86_400, "1 month ago"],
	[365 * 86_400, "12 months ago"],
	[366 * 86_400, "1 year ago"],
])("an age of %s seconds", (age, text) => {
	const time = new Date("2026-03-04T05:06:07.891Z");
	expect(formatRelativeTime(time, time.getTime() + age * 1000)).toBe(
		`2026-03-04 05:06:07 (${text})`,
	);
});
