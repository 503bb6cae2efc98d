import { useLayoutEffect, useRef } from "react";
import { appStrings } from "../../../../l10n/appStrings.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { formatMinutesSeconds } from "../../../../ui/formatMinutesSeconds.ts";
import { clipPropertyValue } from "../../timeline/keyframes/keyframeProperties.ts";
import { keyframeWindow } from "../../timeline/keyframes/keyframes.ts";
import type { TimelineStage } from "../stage/timelineStage.ts";
import styles from "./KeyframeMarks.module.css";

interface KeyframeMarksProps {
	item: TimelineItem;
	stage: TimelineStage;
	/** Those that are marked; else all. */
	times?: readonly number[];
}

/** An item's keyframes: the playhead lights up the one it is on, a tap goes there. */
export function KeyframeMarks({
	item,
	stage,
	times = item.keyframeTimes,
}: KeyframeMarksProps) {
	const lane = useRef<HTMLDivElement>(null);
	const { session } = stage;
	const { startSec, durationSec } = item;
	useLayoutEffect(() => {
		const { playhead } = session.playback;
		const light = () => {
			const here = playhead.value - startSec;
			const within = keyframeWindow(session.pixelsPerSecond);
			for (const [at, mark] of [...(lane.current?.children ?? [])].entries()) {
				const isHere = Math.abs((times[at] ?? 0) - here) <= within;
				mark.toggleAttribute("data-here", isHere);
			}
		};
		light();
		return playhead.listen(light);
	}, [session, startSec, times]);
	return (
		<div ref={lane} className={styles.lane} data-mark>
			{times.map((time) => (
				<button
					key={time}
					type="button"
					className={styles.mark}
					style={{ left: `${(100 * time) / durationSec}%` }}
					data-changed={changesSomething(item, time) || undefined}
					aria-label={`${appStrings.keyframe}, ${formatMinutesSeconds(startSec + time)}`}
					onClick={() => void session.playback.goTo(startSec + time)}
				/>
			))}
		</div>
	);
}

const sameValue = 1e-6;

/** Whether any property has another value there than the item has by itself. */
function changesSomething(item: TimelineItem, time: number): boolean {
	return Object.entries(item.keyframes).some(([property, points]) => {
		const value = clipPropertyValue(item, property);
		const point = points.find(({ t }) => Math.abs(t - time) < 0.034);
		if (!point) return false;
		return value === undefined || Math.abs(point.v - value) > sameValue;
	});
}
