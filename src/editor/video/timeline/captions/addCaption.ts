import { captionSpan, saidAtSec } from "../../../../project/captions.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { captionsRoom } from "./captionsInTurn.ts";
import { newCaptionIds, showing } from "./editCaptions.ts";

/** From when to when in the film. */
type Span = readonly [fromSec: number, toSec: number];

/** In less, nobody has missed a sentence. */
const shortestPauseSec = 1;
/** As long as a short sentence takes. */
const captionSec = 2.5;

/** Where a clip is seen and nothing of it is written, each with the id that a caption there gets. */
export function pausesIn(
	captions: TimelineItem,
	film: ProjectState,
): { overlayId: string; span: Span }[] {
	const known = captions.captionCues ?? [];
	const [fromSec, toSec] = captionsRoom(captions, film);
	const spans = known
		.flatMap((caption) => {
			const span = captionSpan(captions, caption);
			return span ? [span] : [];
		})
		.sort(([a], [b]) => a - b);
	const begins = [fromSec, ...spans.map(([, end]) => end)];
	const ends = [
		...spans.map(([begin]) => begin),
		Number.isFinite(toSec) ? toSec : itemEndSec(captions),
	];
	const ids = newCaptionIds(captions);
	return begins
		.map((begin, at): Span => [begin, ends[at] as number])
		.filter(([begin, end]) => end - begin >= shortestPauseSec)
		.map((span) => ({ overlayId: ids.next().value, span }));
}

/** Captions with one more, still without words, where a pause begins. */
export function addCaption(
	item: TimelineItem,
	overlayId: string,
	[fromSec, pauseEndSec]: Span,
): TimelineItem {
	const captions = item.captionCues ?? [];
	const toSec = Math.min(pauseEndSec, fromSec + captionSec);
	const added = {
		overlayId,
		offsetStartSec: fromSec - saidAtSec(item, 0),
		offsetEndSec: toSec - saidAtSec(item, 0),
		text: "",
		wordTimes: [],
	};
	const after = captions.findIndex(
		({ offsetStartSec }) => offsetStartSec >= added.offsetStartSec,
	);
	const at = after < 0 ? captions.length : after;
	return showing(item, captions.toSpliced(at, 0, added), [fromSec, toSec]);
}
