import { areCaptions } from "../../../../project/captions.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type OverlayPlacement,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { canvasAspect } from "../clipPlacement.ts";
import { withoutOverlaps } from "../lanes.ts";
import { followVoice } from "./followVoice.ts";

/** How wide captions are on a video over the film; those of the film have another width. */
const widthOnOverlay = 0.9;
const rounding = 0.005;

/** At the foot of a video that lies over the film, in the shape that captions have. */
export function captionsOn(
	{ posX, posY, sizeW, sizeH, rotation }: OverlayPlacement,
	/** Height by width, in fractions of the canvas. */
	shape: number,
): OverlayPlacement {
	const width = sizeW * widthOnOverlay;
	const height = width * shape;
	return {
		posX: posX + (sizeW - width) / 2,
		posY: posY + sizeH - height * 1.1,
		sizeW: width,
		sizeH: height,
		rotation,
	};
}

/** The video over the film whose voice captions are, by where they stand; none for all others. */
export function overlayHeardIn(
	captions: TimelineItem,
	{ videoOverlayClips }: Pick<ProjectState, "videoOverlayClips">,
): TimelineItem | undefined {
	if (!areCaptions(captions)) return undefined;
	const { box, startSec } = captions;
	const [x, y] = [box.posX + box.sizeW / 2, box.posY + box.sizeH / 2];
	const here = videoOverlayClips.filter(
		(overlay) =>
			overlay.isVideoOverlay &&
			startSec > overlay.startSec - rounding &&
			startSec < itemEndSec(overlay) - rounding &&
			Math.abs(overlay.box.sizeW * widthOnOverlay - box.sizeW) < rounding &&
			isWithin(x, overlay.box.posX, overlay.box.sizeW) &&
			isWithin(y, overlay.box.posY, overlay.box.sizeH),
	);
	// Of two in one place, none speaks on after its end.
	const endSec = itemEndSec(captions) - rounding;
	return here.find((overlay) => endSec < itemEndSec(overlay)) ?? here[0];
}

const isWithin = (place: number, begin: number, length: number) =>
	place >= begin && place <= begin + length;

/** Lets captions go with the video over the film whose voice they are, in time and in place. */
export function followOverlays(
	before: ProjectState,
	after: ProjectState,
): ProjectState {
	if (before.videoOverlayClips === after.videoOverlayClips) return after;
	if (!after.textClips.some(areCaptions)) return after;
	const flatter = canvasAspect(after) / canvasAspect(before) || 1;
	const stood = new Map(before.textClips.map((item) => [item.clipId, item]));
	const textClips = after.textClips.flatMap((item) => {
		const old = stood.get(item.clipId);
		const overlay = old && overlayHeardIn(old, before);
		if (!overlay) return item;
		const now = after.videoOverlayClips.find(
			({ clipId }) => clipId === overlay.clipId,
		);
		if (now === overlay) return item;
		const heard = now && followVoice(item, overlay, now);
		if (!heard) return [];
		return {
			...heard,
			box: movedWith(item.box, overlay.box, now.box, flatter),
		};
	});
	return {
		...after,
		textClips: withoutOverlaps(after.textClips, textClips),
	};
}

function movedWith(
	box: OverlayPlacement,
	from: OverlayPlacement,
	to: OverlayPlacement,
	/** Than before is the canvas by so much. */
	flatter: number,
): OverlayPlacement {
	if (from === to) return box;
	const grown = to.sizeW / from.sizeW;
	const sizeH = box.sizeH * grown * flatter;
	// At the foot of a video that is lower now, they still stand in it.
	const free = from.sizeH - box.sizeH;
	const above = free > 0 ? (box.posY - from.posY) / free : 0.5;
	return {
		posX: to.posX + (box.posX - from.posX) * grown,
		posY: to.posY + above * (to.sizeH - sizeH),
		sizeW: box.sizeW * grown,
		sizeH,
		rotation: box.rotation + to.rotation - from.rotation,
	};
}
