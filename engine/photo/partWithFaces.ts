import type { FaceArea } from "../models/faces/findFaces.ts";

/**
 * Where a part of a picture begins once it was moved, only as far as it takes to show people's
 * faces whole; all in fractions of the picture.
 */
export function partWithFaces(
	part: FaceArea,
	faces: readonly FaceArea[],
): { left: number; top: number } {
	// With hair, ears and some air: where there is no room for all of that, the neck goes first.
	const spare = part.height / (faces[0]?.height ?? 1) - 1;
	const above = Math.max(0, Math.min(0.5, spare));
	const below = Math.max(0, Math.min(0.3, spare - above));
	return {
		left: moveTo(
			faces.map((face) => [face.x - face.width / 2, face.x + 1.5 * face.width]),
			part.x,
			part.x + part.width,
		),
		top: moveTo(
			faces.map((face) => [
				face.y - above * face.height,
				face.y + (1 + below) * face.height,
			]),
			part.y,
			part.y + part.height,
		),
	};
}

/** Where a part begins that shows as many spans as fit, the first ones first. */
function moveTo(
	spans: readonly (readonly [number, number])[],
	from: number,
	to: number,
): number {
	const length = to - from;
	let start = from;
	let shown: readonly [number, number] | undefined;
	for (const [first, last] of spans) {
		const wanted = [
			Math.max(0, Math.min(first, shown?.[0] ?? 1)),
			Math.min(1, Math.max(last, shown?.[1] ?? 0)),
		] as const;
		if (wanted[1] - wanted[0] > length) {
			if (!shown) start = (first + last - length) / 2;
			break;
		}
		shown = wanted;
		start = Math.min(wanted[0], Math.max(from, wanted[1] - length));
	}
	return Math.max(0, Math.min(1 - length, start));
}
