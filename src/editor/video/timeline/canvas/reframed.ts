import type { FaceBox } from "../../../../../engine/protocol/faceBlur.ts";
import type { AreaAround } from "../../../expand/beyondSides.ts";

/** Where a face is in another version of its film. */
export type FaceMove = (face: FaceBox, timeSec: number) => FaceBox;

/** How another version of a film differs from the one before. */
export interface Reframing {
	/** What of the old picture it shows, and beyond its sides. */
	area?: AreaAround;
	/** Where something is shown that was filmed at this place of the old file. */
	move?: FaceMove;
}

/** Where a face lies in the frame of the other version. */
export function reframed(
	face: FaceBox,
	timeSec: number,
	{ area, move }: Reframing,
): FaceBox {
	const { cx, cy, w, h } = move?.(face, timeSec) ?? face;
	if (!area) return { cx, cy, w, h };
	return {
		cx: (cx - area.left) / area.width,
		cy: (cy - area.top) / area.height,
		w: w / area.width,
		h: h / area.height,
	};
}
