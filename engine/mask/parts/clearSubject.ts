import { boxBlur } from "../boxBlur.ts";
import type { RoughMask } from "../roughMask.ts";
import { partsOf } from "./partsOf.ts";

/** Of a part of the subject a model is mostly as sure as this … */
const sureShare = 0.9;
/** … for so much of the part. Who was overlooked for the rest belongs to what is behind. */
const leastCertain = 0.45;
/** Smaller than this, beside the largest part, are crumbs. */
const leastSize = 0.02;
/** With so much doubt for all that is likely, nothing stands out. */
const mostDoubt = 1.2;
/** A subject may reach so far beyond what is likely, in the model's pixels: that is hair. */
const fringePixels = 5;
/** What reaches from side to side are hills on a horizon, unless it fills so much of the picture. */
const leastBand = 0.5;

/**
 * Leaves what belongs to the subject, as a whole: no half-transparent remains of others.
 * Nothing when the picture has no clear subject, such as a landscape.
 */
export function clearSubject(rough: RoughMask): RoughMask | undefined {
	const { width, height, shares } = rough;
	let [likely, doubtful] = [0, 0];
	for (const share of shares) {
		likely += share;
		if (share > 1 - sureShare && share < sureShare) doubtful++;
	}
	if (doubtful > mostDoubt * likely) return undefined;
	const parts = partsOf(rough);
	const largest = Math.max(0, ...parts.map(({ places }) => places.length));
	const belonging = parts.filter(({ places, touches }) => {
		if (places.length < leastSize * largest) return false;
		const [left, top, right, bottom] = touches;
		const isBand = left && right && !top && !bottom;
		if (isBand && places.length < leastBand * shares.length) return false;
		const sure = places.filter((at) => (shares[at] as number) > sureShare);
		return sure.length > leastCertain * places.length;
	});
	if (!belonging.length) return undefined;
	const subject = new Float32Array(shares.length);
	for (const { places } of belonging) for (const at of places) subject[at] = 1;
	const around = boxBlur(subject, width, height, fringePixels);
	const isOther = new Uint8Array(shares.length);
	for (const part of parts) {
		if (belonging.includes(part)) continue;
		// What goes on beyond the fringe is no hair.
		if (part.places.some((at) => (around[at] as number) < 0.001))
			for (const at of part.places) isOther[at] = 1;
	}
	return {
		width,
		height,
		shares: shares.map((share, at) => {
			const near = around[at] as number;
			return near > 0.999 ? 1 : near < 0.001 || isOther[at] ? 0 : share;
		}),
	};
}
