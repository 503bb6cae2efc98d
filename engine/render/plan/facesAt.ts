import { placeAt } from "../../models/filmFaces/faceTrails.ts";
import type { FaceBlur, FaceBlurNow } from "../../protocol/faceBlur.ts";

/** Where the faces that an item hides are, so many seconds after its start. */
export function facesAt(
	blur: FaceBlur | undefined,
	played: number,
	sourceSec: number,
): FaceBlurNow | undefined {
	if (!blur || !(blur.blurRadius > 0)) return undefined;
	const { blurRadius, trails = [], startTime = 0, endTime = Infinity } = blur;
	if (played < startTime || played >= endTime) return undefined;
	const targetFaces = [
		...(blur.targetFaces ?? []),
		...trails.flatMap((places) => {
			const place = placeAt(places, sourceSec);
			if (!place) return [];
			const [, cx, cy, w, h] = place;
			return { cx, cy, w, h };
		}),
	];
	return targetFaces.length ? { blurRadius, targetFaces } : undefined;
}
