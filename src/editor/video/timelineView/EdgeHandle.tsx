/*
 * Renders one edge of an item as a slider for the arrow keys. Each key press is a complete drag on
 * the session: it starts, trims the edge to its present time plus or minus a step, and ends.
 */
import { appStrings } from "../../../l10n/appStrings.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import { formatMinutesSeconds } from "../../../ui/formatMinutesSeconds.ts";
import type { ItemEdge } from "./gestures/itemDrags.ts";
import styles from "./ItemBlock.module.css";
import type { TimelineStage } from "./timelineStage.ts";

interface EdgeHandleProps {
	edge: ItemEdge;
	item: TimelineItem;
	stage: TimelineStage;
}

const stepSec = 0.1;

/** What a finger takes to make the selected item longer or shorter; arrow keys do too. */
export function EdgeHandle({ edge, item, stage }: EdgeHandleProps) {
	const isStart = edge === "start";
	const timeSec = isStart ? item.startSec : itemEndSec(item);
	const trimBy = (seconds: number) => {
		const drag = stage.session.dragItem(item.clipId);
		// Both trims take a time on the timeline, not a difference: with the start at 2 s,
		// ArrowLeft asks for 1.9.
		if (isStart) drag.trimStartTo(timeSec + seconds);
		else drag.trimEndTo(timeSec + seconds);
		void drag.end();
	};
	return (
		<div
			className={styles.handle}
			data-edge={edge}
			role="slider"
			tabIndex={0}
			aria-label={isStart ? appStrings.clipStart : appStrings.clipEnd}
			aria-valuenow={timeSec}
			aria-valuetext={formatMinutesSeconds(timeSec)}
			onKeyDown={(event) => {
				const way = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
				if (!way) return;
				// Keeps handlers further up from reacting to the same arrow.
				event.stopPropagation();
				event.preventDefault();
				trimBy(way * stepSec);
			}}
		/>
	);
}
