import { usualStep } from "../media/film/pictureTimes.ts";

/** In parts of a picture's length: a picture this much early or late was still in step. */
const outOfStep = 1 / 3;

/**
 * When the pictures of a film would begin if its camera had kept time. Phones film each
 * picture some milliseconds early or late; what is left here is where they really change
 * their pace, or pause. `times` rise.
 */
export function evenTimes(times: Float64Array): Float64Array {
	const even = times.slice();
	const allowed = usualStep(times) * outOfStep;
	let from = 0;
	while (from < times.length - 1) {
		const begin = even[from] as number;
		// The slowest and the fastest pace that no picture so far is out of step with.
		let least = Number.NEGATIVE_INFINITY;
		let most = Number.POSITIVE_INFINITY;
		let to = from;
		while (to + 1 < times.length) {
			const steps = to + 1 - from;
			const way = (times[to + 1] as number) - begin;
			const nextLeast = Math.max(least, (way - allowed) / steps);
			const nextMost = Math.min(most, (way + allowed) / steps);
			if (nextLeast > nextMost) break;
			[least, most] = [nextLeast, nextMost];
			to++;
		}
		const step = (least + most) / 2;
		for (let index = from + 1; index <= to; index++)
			even[index] = begin + (index - from) * step;
		from = to;
	}
	return even;
}
