import { type NamedThing, person } from "../findThings.ts";
import type { DetectedFace } from "./detectFaces.ts";

/** Somebody fills so much of the picture's height: whoever knows them will know them by any side. */
const leastHeight = 0.8;
const leastLikelihood = 0.45;
/** A face from the side is one at first sight, but not to the mesh. It lies in this part of somebody. */
const fromSide = { certainty: 0.7, upper: 0.45 };
/** Heads are higher than wide, and a face that is followed stands for all of its head. */
const headShare = 0.8;

/**
 * Heads of people up close whose faces can't be told, as they look aside. `faces` are those that
 * are certain, `maybe` what looked like one.
 */
export function closeHeads(
	things: readonly NamedThing[],
	faces: readonly DetectedFace[],
	maybe: readonly DetectedFace[],
	{ width, height }: { width: number; height: number },
): DetectedFace[] {
	return things.flatMap(({ kind, likelihood, area }) => {
		const isClose =
			kind === person &&
			likelihood > leastLikelihood &&
			area.height > leastHeight;
		const lies = (share: number) => (face: DetectedFace) => {
			const x = face.centre.x / width - area.left;
			const y = face.centre.y / height - area.top;
			return x > 0 && x < area.width && y > 0 && y < share * area.height;
		};
		if (!isClose || faces.some(lies(1))) return [];
		const profile = maybe.find(
			(face) =>
				face.certainty > fromSide.certainty && lies(fromSide.upper)(face),
		);
		if (profile) return { ...profile, isHead: true };
		const [left, right] = [area.left * width, (area.left + area.width) * width];
		const isCutLeft = area.left < 0.02;
		const isCut = isCutLeft || area.left + area.width > 0.98;
		// The rest of a head at the picture's side lies beyond it.
		const size = isCut
			? Math.max(right - left, headShare * area.height * height)
			: right - left;
		const x = !isCut
			? (left + right) / 2
			: isCutLeft
				? right - size / 2
				: left + size / 2;
		const y = area.top * height + size / headShare / 2;
		return {
			centre: { x, y },
			width: size,
			height: size,
			angle: 0,
			certainty: likelihood,
			isHead: true,
		};
	});
}
