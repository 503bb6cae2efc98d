import type { Colors } from "./colors.ts";

/** Colours are told apart by so many steps of red, green and blue. */
const colorSteps = 16;
/** With less than this share of all places, a colour tells nothing. */
const leastColorShare = 2e-5;

/** How much more often each place's colour is seen in a mask than elsewhere (as a logarithm). */
export function colorOdds(
	{ red, green, blue }: Colors,
	shares: Float32Array,
): Float32Array {
	const step = (value: number) =>
		Math.min(colorSteps - 1, Math.floor(value * colorSteps));
	const kinds = Uint16Array.from(
		red,
		(value, at) =>
			(step(value) * colorSteps + step(green[at] as number)) * colorSteps +
			step(blue[at] as number),
	);
	const inside = new Float32Array(colorSteps ** 3);
	const outside = new Float32Array(colorSteps ** 3);
	let all = 0;
	for (const [at, kind] of kinds.entries()) {
		const share = shares[at] as number;
		all += share;
		(inside[kind] as number) += share;
		(outside[kind] as number) += 1 - share;
	}
	const [seen, other] = [smooth(inside), smooth(outside)];
	const rest = shares.length - all;
	const telling = seen.map((sum, kind) =>
		Math.log(
			(sum / all + leastColorShare) /
				((other[kind] as number) / rest + leastColorShare),
		),
	);
	return Float32Array.from(kinds, (kind) => telling[kind] as number);
}

/** Colours that are only a step apart count as nearly the same. */
function smooth(counts: Float32Array): Float32Array {
	let result = counts;
	for (const next of [1, colorSteps, colorSteps ** 2]) {
		const before = result;
		result = before.map((count, at) => {
			const place = Math.floor(at / next) % colorSteps;
			const lower = place ? (before[at - next] as number) : count;
			const higher =
				place < colorSteps - 1 ? (before[at + next] as number) : count;
			return (2 * count + lower + higher) / 4;
		});
	}
	return result;
}
