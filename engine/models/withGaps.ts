import { boxBlur } from "../mask/boxBlur.ts";
import type { Colors } from "../mask/colors.ts";
import type { RoughMask } from "../mask/refineMask.ts";
import { spreadColors } from "../mask/spreadColors.ts";
import { stretch } from "../mask/stretch.ts";

/** A sky that goes on between leaves is no farther from the rest than that, in its own pixels. */
const reach = 6;
/** So often, the gaps that were found lead to others. */
const turns = 3;
/** What is so unlikely a sky (its odds, as a logarithm) is none, whatever its colour. */
const leastOdds = -5;
/** How much more than other places those beside a sky are sky as well (in the same way). */
const oddsBeside = 2;
/** Colours that differ by more than that from the sky beside them are hardly its own. */
const sameColor = 0.15;
/** Colours are told apart by so many steps of red, green and blue. */
const steps = 16;
/** With less than this share of all places, a colour tells nothing. */
const rare = 2e-5;

/**
 * Between leaves and below clouds, a model misses parts of a sky. They have its colours, which
 * things below it have not.
 */
export function withGaps(
	colors: Colors,
	sky: RoughMask,
	likely: RoughMask,
): RoughMask {
	const { width, height } = sky;
	const odds = stretch(
		likely.shares.map((share) => Math.log((share + 1e-6) / (1 - share + 1e-6))),
		likely,
		sky,
	);
	const away = awayFrom(colors, sky.shares);
	let shares = sky.shares;
	for (let turn = 0; turn < turns; turn++) {
		const telling = tellingOf(colors, shares);
		const near = boxBlur(shares, width, height, reach);
		shares = sky.shares.map((share, at) => {
			const own = odds[at] as number;
			if ((near[at] as number) < 0.01 || own < leastOdds) return share;
			const sum =
				(telling[at] as number) +
				oddsBeside +
				Math.min(0, own) / 2 -
				(away[at] as number);
			return Math.max(share, 1 / (1 + Math.exp(-sum)));
		});
	}
	return { ...sky, shares };
}

/** How far each colour is from that of the sky beside it. */
function awayFrom(colors: Colors, sky: Float32Array): Float32Array {
	const beside = spreadColors(
		colors,
		sky.map((share) => Math.max(0, 4 * share - 3)),
	);
	return sky.map((_, at) => {
		const of = (name: "red" | "green" | "blue") =>
			(colors[name][at] as number) - (beside[name][at] as number);
		return (
			(of("red") ** 2 + of("green") ** 2 + of("blue") ** 2) / sameColor ** 2
		);
	});
}

/** How much more often each colour is seen in the sky than elsewhere (as a logarithm). */
export function tellingOf(
	{ red, green, blue }: Colors,
	sky: Float32Array,
): Float32Array {
	const step = (value: number) =>
		Math.min(steps - 1, Math.floor(value * steps));
	const kinds = Uint16Array.from(
		red,
		(value, at) =>
			(step(value) * steps + step(green[at] as number)) * steps +
			step(blue[at] as number),
	);
	const inside = new Float32Array(steps ** 3);
	const outside = new Float32Array(steps ** 3);
	let all = 0;
	for (const [at, kind] of kinds.entries()) {
		const share = sky[at] as number;
		all += share;
		(inside[kind] as number) += share;
		(outside[kind] as number) += 1 - share;
	}
	const [seen, other] = [smooth(inside), smooth(outside)];
	const rest = sky.length - all;
	const telling = seen.map((sum, kind) =>
		Math.log((sum / all + rare) / ((other[kind] as number) / rest + rare)),
	);
	return Float32Array.from(kinds, (kind) => telling[kind] as number);
}

/** Colours that are only a step apart count as nearly the same. */
function smooth(counts: Float32Array): Float32Array {
	let result = counts;
	for (const next of [1, steps, steps ** 2]) {
		const before = result;
		result = before.map((count, at) => {
			const place = Math.floor(at / next) % steps;
			const lower = place ? (before[at - next] as number) : count;
			const higher = place < steps - 1 ? (before[at + next] as number) : count;
			return (2 * count + lower + higher) / 4;
		});
	}
	return result;
}
