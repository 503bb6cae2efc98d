import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { analyticsBackends } from "./analytics/backends.ts";
import { InitGate } from "./initGate.ts";
import { ValueNotifier } from "./notifier.ts";
import { OrderedTaskQueue } from "./orderedTaskQueue.ts";

const logEvent = vi.fn(async () => {});

beforeEach(() => {
	vi.useFakeTimers();
	analyticsBackends.push({
		name: "test",
		ready: new ValueNotifier(true),
		logEvent,
		logScreenView: async () => {},
		setUserId: async () => {},
	});
});

afterEach(() => {
	vi.useRealTimers();
	analyticsBackends.length = 0;
	logEvent.mockClear();
});

test("a late gate warns once and still gives its result", async () => {
	const gate = new InitGate<string>({ name: "picture", timeLimitSeconds: 10 });
	const patient = gate.whenInitGateDone();
	const hurried = gate.awaitInitGateWithTimeout();
	await vi.advanceTimersByTimeAsync(10_000);
	expect(await hurried).toBe(false);
	expect(logEvent).toHaveBeenCalledWith(
		"wait_timeout_fail",
		{ name: "picture", seconds: 10 },
		undefined,
	);
	await vi.advanceTimersByTimeAsync(2000);
	gate.complete("first");
	gate.complete("second");
	expect(await patient).toBe("first");
	expect(await gate.awaitInitGateWithTimeout()).toBe(true);
});

test("a step opens its gate when it ends, fails or takes too long", async () => {
	const slow = new InitGate<string>({ name: "slow", timeLimitSeconds: 1 });
	const waitedBefore = slow.whenInitGateDone();
	const run = slow.runWithTimeout(
		() => new Promise<string>(() => {}),
		() => "fallback",
	);
	await vi.advanceTimersByTimeAsync(1000);
	expect(await run).toBe("fallback");
	expect(await waitedBefore).toBe("fallback");

	const failing = new InitGate<string>();
	expect(
		await failing.runWithTimeout(async () => {
			throw new Error("no disk");
		}),
	).toBeUndefined();
	await expect(failing.whenInitGateDone()).rejects.toThrow("no disk");
	expect(await failing.runWithTimeout(() => "mended")).toBe("mended");
	expect(await failing.whenInitGateDone()).toBe("mended");
});

test("a queue keeps its order and goes on after a failure", async () => {
	const queue = new OrderedTaskQueue();
	const done: string[] = [];
	const slow = queue.enqueueSerialTask(async () => {
		await new Promise((wait) => setTimeout(wait, 50));
		done.push("slow");
	});
	const failing = queue.enqueueSerialTask(() => {
		done.push("failing");
		throw new Error("broken");
	});
	const last = queue.enqueueSerialTask(() => done.push("last"));
	const idle = queue.waitQueueIdle().then(() => done.push("idle"));
	expect(queue.pendingCount).toBe(3);
	const caught = expect(failing).rejects.toThrow("broken");
	await vi.advanceTimersByTimeAsync(200);
	await Promise.all([slow, caught, last, idle]);
	expect(done).toEqual(["slow", "failing", "last", "idle"]);
});
