import type { FoundFace } from "../../../engine/models/faces/findFaces.ts";

interface Place {
	x: number;
	y: number;
}

/**
 * The face that a tap means, by its number: the one under the finger, or else one close by.
 * Places and boxes are fractions of a picture whose width by height is `ratio`.
 */
export function faceAt(
	faces: readonly Pick<FoundFace, "box">[],
	{ x, y }: Place,
	ratio: number,
	/** How far away that may be, by the face's size. */
	reach = 1,
): number | undefined {
	const byDistance = faces
		.map(({ box }, index) => {
			const across = Math.abs(box.x + box.width / 2 - x) * ratio;
			const down = Math.abs(box.y + box.height / 2 - y);
			return {
				index,
				distance: Math.hypot(across, down),
				isHit: across < (box.width / 2) * ratio && down < box.height / 2,
				isNear:
					Math.hypot(across, down) <
					reach * Math.max(box.width * ratio, box.height),
			};
		})
		.sort((a, b) => a.distance - b.distance);
	return (
		byDistance.find(({ isHit }) => isHit) ??
		byDistance.find(({ isNear }) => isNear)
	)?.index;
}
