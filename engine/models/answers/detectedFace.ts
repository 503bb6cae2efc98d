/** A face's place in a picture, in pixels. */
export interface DetectedFace {
	centre: { x: number; y: number };
	width: number;
	height: number;
	/** Of the line through the eyes, in radians, clockwise. */
	angle: number;
	/** From 0 to 1. */
	certainty: number;
}

/** One for each face, where several tell of the same. */
export function mergeFaces(faces: readonly DetectedFace[]): DetectedFace[] {
	const merged: DetectedFace[] = [];
	for (const face of faces.toSorted((a, b) => b.certainty - a.certainty))
		if (!merged.some((other) => overlap(face, other) > 0.4)) merged.push(face);
	return merged;
}

/** How much of the smaller one of two faces the other one covers. */
export function overlap(a: DetectedFace, b: DetectedFace): number {
	const shared = (size: "width" | "height", axis: "x" | "y") =>
		Math.max(
			0,
			Math.min(a.centre[axis] + a[size] / 2, b.centre[axis] + b[size] / 2) -
				Math.max(a.centre[axis] - a[size] / 2, b.centre[axis] - b[size] / 2),
		);
	const both = shared("width", "x") * shared("height", "y");
	return both / Math.min(a.width * a.height, b.width * b.height);
}

/** In sizes of the larger one. */
export const distance = (a: DetectedFace, b: DetectedFace) =>
	Math.hypot(a.centre.x - b.centre.x, a.centre.y - b.centre.y) /
	Math.max(a.width, b.width);
