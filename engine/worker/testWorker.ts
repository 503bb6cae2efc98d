import { EngineWorker } from "./engineWorker.ts";
import { insideWorker } from "./insideWorker.ts";

/** An engine that does what goes wrong in real ones, for tests. */
export interface TestEngine {
	count(to: number, counted: (number: number) => void): number;
	/** One each second. */
	countSlowly(to: number, counted: (number: number) => void): Promise<number>;
	workUntilStopped(signal: AbortSignal): Promise<string>;
	fail(): void;
	beginFile(path: string): Promise<void>;
	writeFile(path: string): Promise<void>;
	failOutsideOfACall(): Promise<never>;
	/** Keeps a lock for as long as it lives. */
	hold(lock: string): Promise<void>;
	/** Another one of these, in a worker of this one. */
	another(
		method: Exclude<keyof TestEngine, "another">,
		...args: unknown[]
	): Promise<unknown>;
}

insideWorker((files): TestEngine => {
	const other = new EngineWorker<TestEngine>(
		() =>
			new Worker(new URL("./testWorker.ts", import.meta.url), {
				type: "module",
			}),
		files,
	);
	return {
		count(to, counted) {
			for (let number = 1; number <= to; number++) counted(number);
			return to;
		},
		async countSlowly(to, counted) {
			for (let number = 1; number <= to; number++) {
				await new Promise((resolve) => setTimeout(resolve, 1000));
				counted(number);
			}
			return to;
		},
		workUntilStopped: (signal) =>
			new Promise((resolve) =>
				signal.addEventListener("abort", () => resolve("stopped")),
			),
		fail() {
			// What can't leave the worker must not keep the reason from leaving.
			throw Object.assign(new RangeError("too much"), { tell: () => {} });
		},
		async beginFile(path) {
			await files.create(path);
		},
		async writeFile(path) {
			await (await files.create(path)).commit();
		},
		failOutsideOfACall() {
			setTimeout(() => {
				throw new Error("decoder gone");
			});
			return new Promise(() => {});
		},
		hold: (lock) =>
			new Promise((held) =>
				navigator.locks.request(lock, () => {
					held();
					return new Promise(() => {});
				}),
			),
		another: (method, ...args) =>
			(other.calls[method] as (...args: unknown[]) => Promise<unknown>)(
				...args,
			),
	};
});
