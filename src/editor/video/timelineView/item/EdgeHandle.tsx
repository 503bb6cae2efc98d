import { appStrings } from "../../../../l10n/appStrings.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { formatTenths } from "../../../../ui/formatTenths.ts";
import type { ItemEdge } from "../gestures/itemDrags.ts";
import type { TimelineStage } from "../stage/timelineStage.ts";
import styles from "./ItemBlock.module.css";
import { trimByKey } from "./itemKeys.ts";

interface EdgeHandleProps {
	edge: ItemEdge;
	item: TimelineItem;
	stage: TimelineStage;
}

/** What a finger takes to make the selected item longer or shorter; arrow keys do too. */
export function EdgeHandle({ edge, item, stage }: EdgeHandleProps) {
	const isStart = edge === "start";
	const timeSec = isStart ? item.startSec : itemEndSec(item);
	// Clips of the main track begin where they did: only the length tells of a change.
	const length = `${item.durationSec.toFixed(1)} s`;
	return (
		<div
			className={styles.handle}
			data-edge={edge}
			role="slider"
			tabIndex={0}
			aria-label={isStart ? appStrings.clipStart : appStrings.clipEnd}
			aria-valuemin={0}
			aria-valuemax={Math.max(stage.session.durationSec, itemEndSec(item))}
			aria-valuenow={timeSec}
			aria-valuetext={`${formatTenths(timeSec)}, ${length}`}
			onKeyDown={(event) => trimByKey(stage.session, item.clipId, edge, event)}
		/>
	);
}
