import { insideWorker } from "./insideWorker.ts";

/** An engine that does what goes wrong in real ones, for tests. */
export interface TestEngine {
	count(to: number, counted: (number: number) => void): number;
	workUntilStopped(signal: AbortSignal): Promise<string>;
	fail(): void;
	beginFile(path: string): Promise<void>;
	writeFile(path: string): Promise<void>;
	failOutsideOfACall(): Promise<never>;
}

insideWorker((files): TestEngine => {
	return {
		count(to, counted) {
			for (let number = 1; number <= to; number++) counted(number);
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
	};
});
