/*
 * Splits a film into stretches, lets one thread per stretch follow the camera, and joins the
 * results in film order. All threads end together, on abort or when the work is over.
 */
import type { CameraPath } from "../../../../../engine/steady/steadyViews.ts";
import { startVersionMaker } from "../../../../native/versionMaker.ts";
import type { JobControl } from "../../../jobs/editorJobs.ts";

/** Each thread has a decoder, of which phones have few. */
const mostThreads = Math.min(
	3,
	Math.max(1, Math.floor(navigator.hardwareConcurrency / 2)),
);

/** Finds out how the camera moved in a film; long ones in several threads. */
export async function findCameraPath(
	path: string,
	durationSec: number,
	{ signal, onProgress }: JobControl,
): Promise<CameraPath> {
	const threads = Array.from({ length: mostThreads }, () =>
		startVersionMaker(),
	);
	const end = () => {
		for (const thread of threads) thread.end();
	};
	signal.addEventListener("abort", end);
	try {
		const [first] = threads as [(typeof threads)[0]];
		const times = await first.calls.divide(path, threads.length);
		// Cuts at 10 and 20 give the starts 0, 10 and 20; the last stretch is open-ended. There
		// must not be more starts than threads, as each takes the thread of its index.
		const starts = [0, ...times];
		const done = starts.map(() => 0);
		const parts = await Promise.all(
			starts.map((from, index) => {
				const to = starts[index + 1] ?? Number.POSITIVE_INFINITY;
				const { calls } = threads[index] as (typeof threads)[0];
				return calls.cameraPath(path, [from, to], (timeSec) => {
					// `timeSec` counts from the film's start, hence the subtraction.
					done[index] = timeSec - from;
					const all = done.reduce((sum, part) => sum + part, 0);
					onProgress(Math.min(1, all / durationSec));
				});
			}),
		);
		return {
			aspect: parts[0]?.aspect ?? 1,
			times: parts.flatMap((part) => part.times),
			moves: parts.flatMap((part) => part.moves),
		};
	} finally {
		end();
	}
}
