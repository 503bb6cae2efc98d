import type { PlanPeriod } from "../../protocol/store.ts";

export const dayMs = 24 * 3_600_000;

/** The same day and time so many periods later; in a month without that day, its last one. */
export function later(from: Date, every: PlanPeriod, periods: number): Date {
	if (every === "week") return new Date(from.getTime() + periods * 7 * dayMs);
	const months = periods * (every === "year" ? 12 : 1);
	const end = new Date(from);
	end.setUTCMonth(end.getUTCMonth() + months);
	// It ran over into the next month.
	if (end.getUTCDate() !== from.getUTCDate()) end.setUTCDate(0);
	return end;
}
