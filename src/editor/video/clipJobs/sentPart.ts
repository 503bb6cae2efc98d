import { type JobRoute, secondsToPay } from "../../../../protocol/jobs.ts";
import type { FilmPart } from "../../../jobs/appJob.ts";
import { priceFor } from "../../../jobs/priceFor.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import type { Range } from "../../../ui/components/RangeSlider.tsx";
import { isPicture } from "../timeline/edits/adoptVersion.ts";
import { partInUse, playedPart } from "../timeline/filmPart.ts";

interface SentPart {
	/** Of the clip's film; nothing for all of it. */
	part?: FilmPart;
	/** What is paid of it; photos have none. */
	seconds?: number;
}

/** What the server gets of a clip: all that is seen, or only a range from its start as it plays. */
export function sentPart(
	clip: TimelineItem,
	route: JobRoute,
	range?: Range,
): SentPart {
	if (isPicture(clip)) return {};
	const part = range ? playedPart(clip, range) : partInUse(clip);
	const seconds = part ? part[1] - part[0] : clip.contentDurationSec;
	return { part, seconds: secondsToPay(route, seconds, seconds * clip.fps) };
}

/** What that costs, in credits. */
export const clipPrice = (...sent: Parameters<typeof sentPart>): number =>
	priceFor(sent[1], sentPart(...sent).seconds);
