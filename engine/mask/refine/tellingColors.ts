import { boxBlur } from "../boxBlur.ts";
import type { Colors } from "../colors.ts";
import { stretch } from "../stretch.ts";

/** Less than the first the two sides are alike, from the second on they differ (as all here, squared). */
const contrasts = [0.015, 0.025] as const;
/** Where neighbours differ by more than that is a detail. */
const leastDetail = 0.002;
/** Up to the first share of details what is behind is plain or blurred, from the second on busy. */
const busyness = [0.4, 0.65] as const;
/** One of so many places across and down is looked at: both sides change slowly. */
const pacePixels = 4;
/** So many times farther than the edge may lie colours are looked for. */
const farthestInDoubts = 4;
/** With less than this of a side nearby its colours are unknown: whiskers and straws are nowhere sure. */
const leastKnown = 1e-3;

/**
 * How well colours tell where a subject ends, from 0 to 1: well where it differs much from what
 * is behind it, and that is blurred or plain, so that single hairs stand out. Before leaves and
 * grass, each of them looks like a hair. `shares` is what a model thinks, and `doubt` how far its
 * edge may lie from the real one, in pixels.
 */
export function tellingColors(
	colors: Colors,
	shares: Float32Array,
	doubt: number,
): Float32Array {
	const size = {
		width: Math.ceil(colors.width / pacePixels),
		height: Math.ceil(colors.height / pacePixels),
	};
	const places = Uint32Array.from(
		{ length: size.width * size.height },
		(_, at) => {
			const x = pacePixels * (at % size.width) + pacePixels / 2;
			const y = pacePixels * Math.floor(at / size.width) + pacePixels / 2;
			return (
				Math.min(y, colors.height - 1) * colors.width +
				Math.min(x, colors.width - 1)
			);
		},
	);
	const blur = (values: Float32Array, radius: number) =>
		boxBlur(values, size.width, size.height, Math.ceil(radius / pacePixels));
	const mean = (values: Float32Array) => blur(values, farthestInDoubts * doubt);
	const around = blur(
		Float32Array.from(places, (place) => shares[place] as number),
		doubt,
	);
	const sure = (share: number) => Math.max(0, 20 * share - 19);
	const inside = around.map(sure);
	const outside = around.map((share) => sure(1 - share));
	const [insideWeight, outsideWeight] = [mean(inside), mean(outside)];
	const contrast = new Float32Array(places.length);
	const detail = new Float32Array(places.length);
	for (const channel of [colors.red, colors.green, colors.blue]) {
		const of = (place: number) => channel[place] as number;
		const own = mean(
			inside.map((weight, at) => weight * of(places[at] as number)),
		);
		const other = mean(
			outside.map((weight, at) => weight * of(places[at] as number)),
		);
		for (const [at, place] of places.entries()) {
			const ownMean = (own[at] as number) / (insideWeight[at] as number);
			const otherMean = (other[at] as number) / (outsideWeight[at] as number);
			(contrast[at] as number) += (ownMean - otherMean) ** 2;
			const value = of(place);
			const right = (channel[place + 2] ?? value) - value;
			const below = (channel[place + 2 * colors.width] ?? value) - value;
			(detail[at] as number) += (right ** 2 + below ** 2) / 4;
		}
	}
	const busy = mean(
		outside.map((weight, at) =>
			(detail[at] as number) > leastDetail ? weight : 0,
		),
	);
	const telling = busy.map((sum, at) => {
		const behind = outsideWeight[at] as number;
		if (behind < leastKnown) return 0;
		const plain = 1 - step(busyness, sum / behind);
		const isKnown = (insideWeight[at] as number) > leastKnown;
		return isKnown ? plain * step(contrasts, contrast[at] as number) : plain;
	});
	return stretch(telling, size, colors);
}

/** Goes smoothly from 0 to 1 between two values. */
function step([from, to]: readonly [number, number], value: number): number {
	const part = Math.min(1, Math.max(0, (value - from) / (to - from)));
	return part * part * (3 - 2 * part);
}
