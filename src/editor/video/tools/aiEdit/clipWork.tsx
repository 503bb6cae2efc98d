import { useState } from "react";
import type { JobRoute } from "../../../../../protocol/jobs.ts";
import type { Feature } from "../../../../project/feature.ts";
import { isPicture } from "../../../../project/timelineItem.ts";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import { usePriceOfKeeping } from "../../../tools/usePriceOfKeeping.ts";
import { useWhenKept } from "../../../tools/useWhenKept.ts";
import { clipPrice } from "../../clipJobs/byServer/sentPart.ts";
import { startClipJob } from "../../clipJobs/byServer/startClipJob.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useClipRange } from "../controls/useClipRange.tsx";
import styles from "./aiEdits.module.css";

interface ClipWorkProps {
	feature: Feature;
	ofFilm: JobRoute;
	ofPhoto: JobRoute;
	/** Of a film; without it, all of the clip is meant until the user chooses a part. */
	longestSec?: number;
}

/** For tools whose work the server does by itself: all there is to choose is the part. */
export function ClipWork({
	feature,
	ofFilm,
	ofPhoto,
	longestSec,
}: ClipWorkProps) {
	const session = useEditorSession();
	const [whole] = useState<Range>(() => [
		0,
		session.selectedItem?.durationSec ?? 0,
	]);
	const known = longestSec === undefined ? whole : undefined;
	const { clip, range, slider } = useClipRange(known, longestSec);
	const part = range === whole ? undefined : range;
	const route = clip && isPicture(clip) ? ofPhoto : ofFilm;
	const seenPrice = clip ? clipPrice(clip, route, part) : 0;
	usePriceOfKeeping(session.toolbox, seenPrice);
	useWhenKept(session.toolbox, () =>
		startClipJob(session, {
			feature,
			route,
			options: {},
			range: part,
			seenPrice,
		}),
	);
	return <div className={styles.panel}>{slider}</div>;
}
