import { useState } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { findItem } from "../../project/projectDocument.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import { ChoiceRow } from "../../ui/components/ChoiceRow.tsx";
import { useValueOf } from "../../ui/useNotifier.ts";
import { applyMotionToClip } from "../timeline/changeSpeed.ts";
import { usableSpeed, usedSpeedSegments } from "../timeline/clipSpeed.ts";
import { useEditorSession } from "../useEditorSession.ts";
import type { PanelTool } from "./tool.ts";

/** Plays a clip or video overlay slower or faster. */
export const motion: PanelTool = {
	name: "motion",
	icon: "speed",
	remoteFlag: "motion",
	keepsOnLeave: true,
	Panel: MotionPanel,
};

const speeds = [0.25, 0.5, 1, 2, 4];

function MotionPanel() {
	const session = useEditorSession();
	const id = session.selectedId.value as string;
	const [opened] = useState(session.project.value);
	const current = useValueOf(session.project, (project) =>
		evenSpeedOf(findItem(project, id)?.item),
	);
	const play = (speed: number) => {
		const before = evenSpeedOf(findItem(opened, id)?.item) ?? 1;
		session.change(() => applyMotionToClip(opened, id, speed / before));
		void session.sync.scheduleTimelineSync();
	};
	return (
		<ChoiceRow
			label={appStrings.speed}
			choices={speeds.map((value) => ({ value, label: `${value}×` }))}
			value={current}
			onChange={play}
		/>
	);
}

/** The speed that all of an item plays at; none while it changes in between. */
function evenSpeedOf(item: TimelineItem | undefined): number | undefined {
	if (!item) return undefined;
	const [first, ...others] = usedSpeedSegments(item);
	if (!first) return usableSpeed(item.speedFactor);
	return others.length ? undefined : first.speed;
}
