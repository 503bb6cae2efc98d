import {
	type JobRoute,
	jobKindOf,
	secondsToPay,
} from "../../../../../protocol/jobs.ts";
import type { FilmPart } from "../../../../jobs/appJob.ts";
import { priceFor } from "../../../../jobs/priceFor.ts";
import {
	isPicture,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import { partInUse, playedPart } from "../../timeline/times/filmPart.ts";
import { longestAskedSec } from "./longestAskedSec.ts";

interface SentPart {
	/** Of the clip's film; nothing for all of it. */
	part?: FilmPart;
	/** Of a photo, where the work is for films: it is sent as one of so many seconds. */
	filmedSec?: number;
	/** What is paid of it; photos that stay some have none. */
	seconds?: number;
}

/** What the server gets of a clip: all that is seen, or only a range from its start as it plays. */
export function sentPart(
	clip: TimelineItem,
	route: JobRoute,
	range?: Range,
): SentPart {
	const toPay = (seconds: number) =>
		secondsToPay(route, seconds, seconds * clip.fps);
	if (isPicture(clip)) {
		const [kind] = Object.values(jobKindOf(route).files);
		if (kind !== "film") return {};
		const filmedSec = Math.min(longestAskedSec, Math.max(1, clip.durationSec));
		return { filmedSec, seconds: toPay(filmedSec) };
	}
	const part = range ? playedPart(clip, range) : partInUse(clip);
	const seconds = part ? part[1] - part[0] : clip.contentDurationSec;
	return { part, seconds: toPay(seconds) };
}

/** What that costs, in credits. */
export const clipPrice = (...sent: Parameters<typeof sentPart>): number =>
	priceFor(sent[1], sentPart(...sent).seconds);
