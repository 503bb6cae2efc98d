import type { FacesToHide } from "../../../engine/models/faces/chooseFaces.ts";
import type { FaceArea } from "../../../engine/models/faces/findFaces.ts";

/** A head has so much of somebody's width and height at most. */
const headShare = { width: 0.45, height: 0.4 };
const highBy = 1.25;
/** Of the picture's height, where nothing tells how large people are in it. */
const usualHeadShare = 0.15;

/**
 * Where somebody's head is who points at it because no face was found there. `ratio` is the
 * picture's width by its height.
 */
export function headAt(
	{ x, y }: { x: number; y: number },
	{ faces, faceless }: FacesToHide,
	ratio: number,
): FaceArea {
	const somebody = faceless.find(
		({ left, top, width, height }) =>
			x > left && x < left + width && y > top - height / 10 && y < top + height,
	);
	const away = (face: FaceArea) =>
		Math.hypot(
			(face.x + face.width / 2 - x) * ratio,
			face.y + face.height / 2 - y,
		);
	const [nearest] = faces.toSorted((a, b) => away(a) - away(b));
	const height = somebody
		? Math.min(
				headShare.width * highBy * somebody.width * ratio,
				headShare.height * somebody.height,
			)
		: (nearest?.height ?? usualHeadShare);
	const width = height / highBy / ratio;
	return { x: x - width / 2, y: y - height / 2, width, height };
}
