import { boxBlur } from "../../mask/boxBlur.ts";
import type { Size } from "../../render/placement.ts";

/** What passes has a soft edge, in pixels, which lies within it: nothing else comes back. */
const softEdgePixels = 2;
/** What passes lies mostly beside the hole; what moves within it is the thing itself. */
const leastBesideShare = 0.5;
/** When so much has changed, it is the light or the camera. */
const mostChangedShare = 0.6;

/**
 * What passes before a hole, such as a hand, from 0 to 1 for each pixel: it stays. `isNew` tells
 * what is not as usual, `hole` what is to go. Nothing when nothing passes.
 */
export function passersBefore(
	isNew: Uint8Array,
	hole: Uint8Array,
	{ width, height }: Size,
): Float32Array | undefined {
	const passes = new Float32Array(isNew.length);
	const isSeen = new Uint8Array(isNew.length);
	const pixels = new Int32Array(isNew.length);
	let [changed, found] = [0, 0];
	for (let start = 0; start < isNew.length; start++) {
		if (!isNew[start] || isSeen[start]) continue;
		pixels[0] = start;
		isSeen[start] = 1;
		let [size, within] = [1, 0];
		for (let walked = 0; walked < size; walked++) {
			const at = pixels[walked] as number;
			if (hole[at]) within++;
			const x = at % width;
			for (const next of [
				x > 0 ? at - 1 : -1,
				x < width - 1 ? at + 1 : -1,
				at - width,
				at + width,
			]) {
				if (!isNew[next] || isSeen[next]) continue;
				isSeen[next] = 1;
				pixels[size++] = next;
			}
		}
		changed += size;
		if (!within || size - within < leastBesideShare * size) continue;
		found += within;
		for (let at = 0; at < size; at++) passes[pixels[at] as number] = 1;
	}
	if (!found || changed > mostChangedShare * isNew.length) return undefined;
	return boxBlur(passes, width, height, softEdgePixels).map((share) =>
		Math.max(0, 2 * share - 1),
	);
}
