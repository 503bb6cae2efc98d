/*
 * Runs DailyLimits on a faked clock to show that its counts are kept apart by path and by network,
 * and start anew with the next day.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { DailyLimits } from "./dailyLimits.ts";

// At time 0 the day's number is 0, so the later jump surely crosses into another day.
beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

test("one network can't fill the disk with guests, and others still begin", () => {
	const limits = new DailyLimits();
	const begin = (network: string) =>
		limits.allows("/sign-in/anonymous", network);
	let guests = 0;
	// The bound ends the loop even if nothing is ever refused; with 10,000 allowed, call 10,001
	// stops it.
	while (guests < 100_000 && begin("a")) guests++;
	// A city's phones may share one address.
	expect(guests).toBeGreaterThan(5000);
	expect(guests).toBeLessThan(20_000);
	expect(begin("b")).toBe(true);
	expect(limits.allows("/sign-in/magic-link", "a")).toBe(true);
	// 25 hours divided by 24 rounds down to day 1, which differs from day 0, so the counts are
	// cleared.
	vi.setSystemTime(25 * 3600_000);
	expect(begin("a")).toBe(true);
});
