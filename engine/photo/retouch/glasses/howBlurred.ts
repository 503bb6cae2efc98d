import { readableCanvas } from "../../../media/readableCanvas.ts";
import { eyeLids, openingOf } from "../face/mesh/eyeLids.ts";
import type { FaceFrame } from "../face/mesh/faceFrame.ts";

/** So many pixels around an eye are looked at, at most. */
const mostSide = 200;
/** An edge changes from dark to light within so many pixels at most. */
const widestEdgePixels = 8;
/** Of all places, so many are the sharpest edges. */
const sharpestShare = 0.01;

/** How many pixels an edge takes around the eyes of a face: 1 in a crisp photo. */
export function howBlurred(photo: ImageBitmap, frame: FaceFrame): number {
	const edges = eyeLids.flatMap((eye) => {
		const [x, y] = frame.at(...openingOf(eye));
		return edgesAround(photo, x, y, Math.min(mostSide, frame.width * 0.4));
	});
	edges.sort((a, b) => b.steep - a.steep);
	const count = Math.max(8, Math.round(edges.length * sharpestShare));
	const lengths = edges.slice(0, count).map(({ length }) => length);
	return lengths.sort((a, b) => a - b)[lengths.length >> 1] ?? 1;
}

/** The edges of a square of a photo: how steep they are, and how many pixels they take. */
function edgesAround(photo: ImageBitmap, x: number, y: number, width: number) {
	const side = Math.max(4, Math.round(width));
	const { context } = readableCanvas({ width: side, height: side });
	context.drawImage(photo, Math.round(side / 2 - x), Math.round(side / 2 - y));
	const { data } = context.getImageData(0, 0, side, side);
	const edges: { steep: number; length: number }[] = [];
	for (let row = 0; row < side; row++) {
		const light = (at: number) => data[(row * side + at) * 4 + 1] as number;
		for (let at = 1; at < side; at++) {
			const step = light(at) - light(at - 1);
			if (!step) continue;
			const goesOn = (from: number) =>
				(light(from + 1) - light(from)) * step > 0;
			let [first, last] = [at - 1, at];
			while (first > 0 && at - first < widestEdgePixels && goesOn(first - 1))
				first--;
			while (last < side - 1 && last - at < widestEdgePixels && goesOn(last))
				last++;
			const steep = Math.abs(step);
			const whole = Math.abs(light(last) - light(first));
			edges.push({ steep, length: whole / steep });
		}
	}
	return edges;
}
