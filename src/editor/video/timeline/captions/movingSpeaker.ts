import type { ProjectState } from "../../../../project/projectDocument.ts";
import type {
	OverlayPlacement,
	TimelineItem,
} from "../../../../project/timelineItem.ts";
import { itemValueAt } from "../keyframes/valuesAtPlayhead.ts";
import { carriedAlong } from "./captionsPlace.ts";
import { overlayHeardIn } from "./overlayVoice.ts";

type Film = Pick<
	ProjectState,
	"videoOverlayClips" | "canvasWidth" | "canvasHeight"
>;

const sides = ["posX", "posY", "sizeW", "sizeH", "rotation"] as const;

/** The video over the film whose voice captions are, where keyframes move it. */
function movingSpeaker(
	captions: TimelineItem,
	film: Film,
): TimelineItem | undefined {
	const isMoving = ({ keyframes }: TimelineItem) =>
		sides.some((side) => keyframes[side]?.length);
	if (!film.videoOverlayClips.some(isMoving)) return undefined;
	const speaker = overlayHeardIn(captions, film);
	return speaker && isMoving(speaker) ? speaker : undefined;
}

/** Where an item over the film lies at a time, by itself. */
export function placementAt(
	item: TimelineItem,
	timeSec: number,
): OverlayPlacement {
	const entries = sides.map((side) => [
		side,
		itemValueAt(item, side, timeSec) ?? item.box[side],
	]);
	return Object.fromEntries(entries) as OverlayPlacement;
}

/**
 * Where a box on captions is seen at a time when their video is on its way. `isBack` tells
 * instead where it belongs that is seen there.
 */
export function carriedBySpeaker(
	captions: TimelineItem,
	box: OverlayPlacement,
	film: Film,
	{ timeSec, isBack = false }: { timeSec: number; isBack?: boolean },
): OverlayPlacement {
	const speaker = movingSpeaker(captions, film);
	if (!speaker) return box;
	const home = { box: speaker.box, canvas: film };
	const away = { box: placementAt(speaker, timeSec), canvas: film };
	return isBack ? carriedAlong(box, away, home) : carriedAlong(box, home, away);
}

/** The video's own way may be eased, or lead around a bend. */
const stepSec = 1 / 30;

/** How captions move with their video from one time to another; nothing while it lies still. */
export function wayWithSpeaker(
	captions: TimelineItem,
	film: Film,
	[fromSec, toSec]: readonly [fromSec: number, toSec: number],
): TimelineItem["keyframes"] | undefined {
	if (!movingSpeaker(captions, film)) return undefined;
	const count = Math.ceil((toSec - fromSec) / stepSec) + 1;
	const places = Array.from({ length: count }, (_, at) => {
		const t = at * stepSec;
		const when = { timeSec: fromSec + t };
		return { t, box: carriedBySpeaker(captions, captions.box, film, when) };
	});
	const pointsOf = (side: (typeof sides)[number]) =>
		places.map(({ t, box }) => ({ t, v: box[side] }));
	return Object.fromEntries(sides.map((side) => [side, pointsOf(side)]));
}
