/**
 * A measurement is a file `bench/NAME.bench.ts` that runs in headless Chromium:
 *
 *     import type { Bench } from "./bench.ts";
 *
 *     export default async function (bench: Bench) {
 *     	await bench.ffmpeg("-f lavfi -i testsrc=d=10:s=1280x720 in.mp4");
 *     	const file = await (await fetch(bench.url("in.mp4"))).blob();
 *     	bench.report("decode", milliseconds, "ms");
 *     }
 *
 * It may import anything of the app. `npm run bench` runs all of them,
 * `npm run bench -- NAME` the ones whose name starts with NAME, and each figure
 * is a line "name value unit". The speed of a machine drifts: where it matters,
 * report a ratio against something measured in the same run.
 */
export interface Bench {
	/** What is more than `most` fails, and with it the whole run. */
	report(name: string, value: number, unit: string, most?: number): void;
	/**
	 * Runs the machine's own ffmpeg in the run's folder and tells how many
	 * milliseconds it took.
	 */
	ffmpeg(args: string | string[]): Promise<number>;
	/** Megabytes that the browser holds now; only Linux tells. */
	memory(): Promise<number>;
	/** Where the page fetches a file of the run's folder. */
	url(name: string): string;
	/** Puts a file into the run's folder, for ffmpeg to read. */
	save(name: string, data: Blob): Promise<void>;
}
