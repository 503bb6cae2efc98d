import Delaunator from "delaunator";
import { boxBlur } from "../../../mask/boxBlur.ts";
import type { Area, Size } from "../../../render/placement.ts";
import { eyeLids, openingOf } from "../face/eyeLids.ts";
import type { FaceFrame, Way } from "../face/faceFrame.ts";

/** For each cell of a part of a photo: the place in another picture that is shown there. */
export interface FaceMap extends Size {
	/** Fractions of the other picture, across and down. */
	places: Float32Array;
	/** 1 where the face is, else 0. */
	covered: Float32Array;
}

const meshPoints = 468;
/** Features keep this much of the proportions that the face below them has. */
const leastFit = 0.25;

/**
 * Lays one face over another: turned as that is turned, with its outline, but with the eyes,
 * the nose and the mouth where the first face has them.
 */
export function faceMap(
	own: FaceFrame,
	onto: FaceFrame,
	from: Area,
	part: Area,
	size: Size,
): FaceMap {
	const [mine, theirs] = [flatPoints(own), flatPoints(onto)];
	const eyes = middleOfEyes(onto);
	const posed = mine.map((place, index): Way => {
		const below = theirs[index] as Way;
		const far = Math.hypot(below[0] / 0.5, (below[1] - 0.22) / 0.7);
		const edge = Math.max(0, Math.min(1, (far - 0.45) / 0.45));
		const fit = leastFit + (1 - leastFit) * edge * edge * (3 - 2 * edge);
		const mixed = place.map(
			(value, axis) => value + ((below[axis] as number) - value) * fit,
		) as [number, number, number];
		const [x, y] = onto.way(mixed);
		return [eyes[0] + x, eyes[1] + y, depthOf(onto, mixed)];
	});
	const flat = new Float64Array(mine.length * 2);
	for (const [index, [x, y]] of mine.entries()) flat.set([x, y], index * 2);
	const { triangles } = new Delaunator(flat);
	const count = size.width * size.height;
	const places = new Float32Array(count * 2);
	const covered = new Float32Array(count);
	const depths = new Float32Array(count).fill(Number.POSITIVE_INFINITY);
	const corners = posed.map(([x, y, depth], index) => {
		const [ownX, ownY] = own.at(index);
		return {
			x: ((x - part.left) / part.width) * size.width - 0.5,
			y: ((y - part.top) / part.height) * size.height - 0.5,
			depth,
			fromX: (ownX - from.left) / from.width,
			fromY: (ownY - from.top) / from.height,
		};
	});
	type Corner = (typeof corners)[number];
	for (let at = 0; at < triangles.length; at += 3) {
		const [a, b, c] = [0, 1, 2].map(
			(corner) => corners[triangles[at + corner] as number],
		) as [Corner, Corner, Corner];
		const area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
		// All lie the same way round; what does not looks away from the viewer.
		if (area > -1e-6) continue;
		const top = Math.max(0, Math.ceil(Math.min(a.y, b.y, c.y)));
		const bottom = Math.min(size.height - 1, Math.max(a.y, b.y, c.y));
		const left = Math.max(0, Math.ceil(Math.min(a.x, b.x, c.x)));
		const right = Math.min(size.width - 1, Math.max(a.x, b.x, c.x));
		for (let y = top; y <= bottom; y++)
			for (let x = left; x <= right; x++) {
				const shareB =
					((x - a.x) * (c.y - a.y) - (y - a.y) * (c.x - a.x)) / area;
				const shareC =
					((b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x)) / area;
				const shareA = 1 - shareB - shareC;
				if (shareA < -1e-4 || shareB < -1e-4 || shareC < -1e-4) continue;
				const depth = shareA * a.depth + shareB * b.depth + shareC * c.depth;
				const cell = y * size.width + x;
				if (depth >= (depths[cell] as number)) continue;
				depths[cell] = depth;
				const across = shareA * a.fromX + shareB * b.fromX + shareC * c.fromX;
				const down = shareA * a.fromY + shareB * b.fromY + shareC * c.fromY;
				// A face may go on beyond its photo.
				const isSeen = across > 0 && across < 1 && down > 0 && down < 1;
				covered[cell] = isSeen ? 1 : 0;
				places[cell * 2] = across;
				places[cell * 2 + 1] = down;
			}
	}
	return { ...size, places: smooth(places, covered, size), covered };
}

/** Where one part of a face stands before another, what is seen there leads over to it. */
function smooth(
	places: Float32Array,
	covered: Float32Array,
	{ width, height }: Size,
): Float32Array {
	const around = (of: Float32Array) => boxBlur(of, width, height, 1);
	const all = around(covered);
	const [xs, ys] = [0, 1].map((axis) =>
		around(covered.map((is, at) => is * (places[at * 2 + axis] as number))),
	) as [Float32Array, Float32Array];
	return places.map((place, at) => {
		const cell = at >> 1;
		if (!covered[cell]) return place;
		return ((at % 2 ? ys : xs)[cell] as number) / (all[cell] as number);
	});
}

function middleOfEyes(frame: FaceFrame): Way {
	const [left, right] = eyeLids.map((eye) => frame.at(...openingOf(eye))) as [
		...[Way, Way],
	];
	return [
		(left[0] + right[0]) / 2,
		(left[1] + right[1]) / 2,
		(left[2] + right[2]) / 2,
	];
}

/** The points of a face as it is seen from its front, in widths of it from between the eyes. */
function flatPoints(frame: FaceFrame): Way[] {
	const middle = middleOfEyes(frame);
	return Array.from({ length: meshPoints }, (_, index): Way => {
		const [x, y, z] = frame.at(index);
		const away = [x - middle[0], y - middle[1], z - middle[2]] as const;
		const [across, down, out] = frame.axes.map(
			(axis) =>
				(axis[0] * away[0] + axis[1] * away[1] + axis[2] * away[2]) /
				frame.width ** 2,
		) as [number, number, number];
		return [across, down, out];
	});
}

const depthOf = ({ axes: [across, down, out] }: FaceFrame, [x, y, z]: Way) =>
	x * across[2] + y * down[2] + z * out[2];
