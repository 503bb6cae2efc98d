import { useState } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { ChoiceRow } from "../../../ui/components/ChoiceRow.tsx";
import {
	type Range,
	RangeSlider,
} from "../../../ui/components/RangeSlider.tsx";
import { formatMinutesSeconds } from "../../../ui/formatMinutesSeconds.ts";
import { applyMotionToClip } from "../timeline/changeSpeed.ts";
import { usableSpeed, usedSpeedSegments } from "../timeline/clipSpeed.ts";
import { useEditorSession } from "../useEditorSession.ts";
import styles from "./motion.module.css";
import type { PanelTool } from "./tool.ts";

/** Plays a clip or video overlay, or a part of it, slower or faster. */
export const motion: PanelTool = {
	name: "motion",
	icon: "speed",
	remoteFlag: "motion",
	keepsOnLeave: true,
	worksOn: ["video", "videoOverlay"],
	Panel: MotionPanel,
};

const speeds = [0.25, 0.5, 1, 2, 4];

function MotionPanel() {
	const session = useEditorSession();
	// Every choice is worked out from the item as it was when the tool opened.
	const [opened] = useState({
		project: session.project.value,
		item: session.selectedItem,
	});
	const { item } = opened;
	const [range, setRange] = useState<Range>([0, 1]);
	const [speed, setSpeed] = useState(item && evenSpeedOf(item));
	if (!item) return null;
	const { clipId, durationSec } = item;

	const play = (speed: number | undefined, [start, end]: Range) => {
		if (speed === undefined) return;
		const factor = speed / (evenSpeedOf(item) ?? 1);
		session.change(() =>
			factor === 1
				? opened.project
				: applyMotionToClip(opened.project, clipId, factor, end, start),
		);
		void session.sync.scheduleTimelineSync();
	};
	return (
		<div className={styles.panel}>
			{/* Time runs to the right, as on the timeline. */}
			<div dir="ltr">
				<RangeSlider
					labels={[appStrings.clipStart, appStrings.clipEnd]}
					value={range}
					shortest={1 / durationSec}
					format={(part) => formatMinutesSeconds(part * durationSec)}
					onInput={setRange}
					onChange={(range) => play(speed, range)}
				/>
			</div>
			<ChoiceRow
				label={appStrings.speed}
				choices={speeds.map((value) => ({ value, label: `${value}×` }))}
				value={speed}
				onChange={(speed) => {
					setSpeed(speed);
					play(speed, range);
				}}
			/>
		</div>
	);
}

/** The speed that all of an item plays at; none while it changes in between. */
function evenSpeedOf(item: TimelineItem): number | undefined {
	const [first, ...others] = usedSpeedSegments(item);
	if (!first) return usableSpeed(item.speedFactor);
	return others.length ? undefined : first.speed;
}
