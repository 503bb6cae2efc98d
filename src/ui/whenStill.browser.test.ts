import { expect, onTestFinished, test, vi } from "vitest";
import { keepStill, whenStill } from "./whenStill.ts";

test("what makes pages jerk waits for fingers, one thing after the other", () => {
	vi.useFakeTimers();
	onTestFinished(() => void vi.useRealTimers());
	const done: string[] = [];
	whenStill(() => {
		done.push("first");
		dispatchEvent(new Event("touchstart"));
	});
	whenStill(() => done.push("second"));
	const callOff = whenStill(() => done.push("third"));
	vi.advanceTimersByTime(100);
	dispatchEvent(new Event("scroll"));
	vi.advanceTimersByTime(100);
	expect(done).toEqual([]);
	vi.advanceTimersByTime(100);
	expect(done).toEqual(["first"]);
	callOff();
	vi.advanceTimersByTime(1000);
	expect(done).toEqual(["first", "second"]);

	whenStill(() => done.push("after the start"));
	keepStill(500);
	dispatchEvent(new Event("touchstart"));
	vi.advanceTimersByTime(400);
	expect(done).toHaveLength(2);
	vi.advanceTimersByTime(100);
	expect(done).toHaveLength(3);
});
