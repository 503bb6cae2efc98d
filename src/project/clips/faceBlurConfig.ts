import type { FaceBlur, FaceBox } from "../../../engine/protocol/faceBlur.ts";
import type { TimelineItem } from "../timelineItem.ts";

/** A face that the user has pointed at, where it was in the film at that moment. */
export interface PointedFace extends FaceBox {
	/** Absent for photos. */
	time?: number;
}

/** What a clip's stored face blur says. */
export interface FaceBlurConfig extends FaceBlur {
	targetFaces: readonly PointedFace[];
	/** Faces that stay as they are. */
	shownFaces?: readonly PointedFace[];
	/** By so many quarters the clip was turned when they were found, if it was. */
	turns?: number;
}

export const faceBlurConfigOf = (item: TimelineItem | undefined) =>
	item?.faceBlurConfig as FaceBlurConfig | undefined;

/**
 * Stands for all faces, as long as nobody has said whose are meant. It covers the whole of a
 * photo, and in a film it is nobody's: whoever may be meant is hidden.
 */
export const everybody: PointedFace = {
	...{ cx: 0.5, cy: 0.5, w: 1.5, h: 1.5 },
	time: -1e9,
};

export const isEverybody = ({ time }: PointedFace): boolean =>
	time === everybody.time;

/** Whether nobody has said yet who is meant. */
export const areAllHidden = (item: TimelineItem | undefined): boolean =>
	faceBlurConfigOf(item)?.targetFaces.some(isEverybody) ?? false;
