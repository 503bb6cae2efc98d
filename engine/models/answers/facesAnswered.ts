import type { Size } from "../../render/placement.ts";
import type { DetectedFace } from "./detectedFace.ts";

/**
 * The model answers for the cells of two grids, in each of them so many times, whether a
 * face is there and where exactly.
 */
const grids = [
	{ cell: 16, answers: 2, scores: "nearScores", boxes: "nearBoxes" },
	{ cell: 32, answers: 6, scores: "farScores", boxes: "farBoxes" },
] as const;
const valuesEach = 16;

/** What the detector has said of a picture that it saw at this size, `scale` times as large as it is. */
export function facesAnswered(
	found: Readonly<Record<string, Float32Array | undefined>>,
	{ width, height }: Size,
	scale: number,
	leastCertainty: number,
	/** The picture's pixel at a place of what was seen, in fractions of that. */
	placeAt: (x: number, y: number) => { x: number; y: number },
): DetectedFace[] {
	const faces: DetectedFace[] = [];
	for (const { cell, answers, scores, boxes } of grids) {
		const columns = width / cell;
		const certainties = found[scores] ?? new Float32Array();
		const values = found[boxes] ?? new Float32Array();
		for (const [index, score] of certainties.entries()) {
			const certainty = 1 / (1 + Math.exp(-score));
			if (certainty < leastCertainty) continue;
			const at = Math.floor(index / answers);
			const x = ((at % columns) + 0.5) * cell;
			const y = (Math.floor(at / columns) + 0.5) * cell;
			const [dx, dy, w, h, ...points] = values.subarray(
				index * valuesEach,
				(index + 1) * valuesEach,
			) as unknown as [number, number, number, number, ...number[]];
			const point = (right = 0, down = 0) =>
				placeAt((x + right) / width, (y + down) / height);
			const [rightEye, leftEye] = [
				point(points[0], points[1]),
				point(points[2], points[3]),
			];
			faces.push({
				centre: point(dx, dy),
				width: w / scale,
				height: h / scale,
				angle: Math.atan2(leftEye.y - rightEye.y, leftEye.x - rightEye.x),
				certainty,
			});
		}
	}
	return faces;
}
