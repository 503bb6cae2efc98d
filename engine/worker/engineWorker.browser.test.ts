import { afterEach, expect, test, vi } from "vitest";
import { EngineWorker, type EngineWorkerOptions } from "./engineWorker.ts";
import type { TestEngine } from "./testWorker.ts";

const commit = vi.fn(async () => {});
const discard = vi.fn(async () => {});
let engine: EngineWorker<TestEngine>;

function start(options?: EngineWorkerOptions): EngineWorker<TestEngine> {
	engine = new EngineWorker<TestEngine>(
		() =>
			new Worker(new URL("./testWorker.ts", import.meta.url), {
				type: "module",
			}),
		{
			open: () => Promise.reject(new Error("Nothing is read here.")),
			create: async () => ({
				place: "nowhere",
				commit,
				discard,
			}),
		},
		options,
	);
	return engine;
}

afterEach(() => {
	engine.end();
	vi.clearAllMocks();
});

test("a call tells how far it is, can be stopped, and fails with the reason", async () => {
	const { calls } = start();
	const counted: number[] = [];
	expect(await calls.count(3, (number: number) => counted.push(number))).toBe(
		3,
	);
	expect(counted).toEqual([1, 2, 3]);
	const stop = new AbortController();
	const working = calls.workUntilStopped(stop.signal);
	stop.abort();
	expect(await working).toBe("stopped");
	expect(await calls.workUntilStopped(AbortSignal.abort())).toBe("stopped");
	await expect(calls.fail()).rejects.toMatchObject({
		name: "RangeError",
		message: "too much",
	});
});

test("after a failure every call is answered, and the next one finds a new engine", async () => {
	const onFailure = vi.fn();
	start({ onFailure });
	const waiting = engine.calls.workUntilStopped(new AbortController().signal);
	const failing = engine.calls.failOutsideOfACall();
	await expect(waiting).rejects.toThrow("decoder gone");
	await expect(failing).rejects.toThrow("decoder gone");
	expect(onFailure).toHaveBeenCalledOnce();
	expect(await engine.calls.count(1, () => {})).toBe(1);
});

test("an engine that stands still has failed, one that tells how far it is has not", async () => {
	const onFailure = vi.fn();
	start({ onFailure });
	const signal = new AbortController().signal;
	const slow = engine.watch(2, (calls) => calls.countSlowly(4, () => {}));
	expect(await slow).toBe(4);
	const stuck = engine.watch(1, (calls) => calls.workUntilStopped(signal));
	await expect(stuck).rejects.toThrow("stood still");
	expect(onFailure).toHaveBeenCalledOnce();
	expect(await engine.calls.count(1, () => {})).toBe(1);
});

test("an engine's own workers answer, write, fail with the reason and end with it", async () => {
	const { calls } = start();
	const counted: number[] = [];
	await calls.another("count", 2, (number: number) => counted.push(number));
	expect(counted).toEqual([1, 2]);
	await calls.another("writeFile", "/whole");
	expect(commit).toHaveBeenCalledOnce();
	await expect(calls.another("failOutsideOfACall")).rejects.toThrow(
		"decoder gone",
	);
	await calls.another("hold", "another");
	engine.end();
	await expect
		.poll(async () => (await navigator.locks.query()).held)
		.toHaveLength(0);
});

test("an ended engine leaves whole files only", async () => {
	start();
	await engine.calls.writeFile("/whole");
	await engine.calls.beginFile("/half");
	engine.end();
	expect(commit).toHaveBeenCalledOnce();
	expect(discard).toHaveBeenCalledOnce();
});

test("an engine rests only while nothing is asked of it", async () => {
	start({ restAfterSec: 0.05 });
	const stop = new AbortController();
	const working = engine.calls.workUntilStopped(stop.signal);
	await new Promise((resolve) => setTimeout(resolve, 200));
	expect(engine.isRunning).toBe(true);
	stop.abort();
	await working;
	await expect.poll(() => engine.isRunning).toBe(false);
});

test("out of sight, an engine that may rest does so once it has nothing to do", async () => {
	start({ restAfterSec: 60 });
	const stop = new AbortController();
	const working = engine.calls.workUntilStopped(stop.signal);
	vi.spyOn(document, "hidden", "get").mockReturnValue(true);
	document.dispatchEvent(new Event("visibilitychange"));
	expect(engine.isRunning).toBe(true);
	stop.abort();
	expect(await working).toBe("stopped");
	await expect.poll(() => engine.isRunning).toBe(false);
	vi.restoreAllMocks();
});
