import { useEffect, useEffectEvent, useRef, useState } from "react";
import {
	playedSecondsOf,
	sourceOffsetAt,
} from "../../../../engine/render/timeMap.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { findItem } from "../../../project/projectDocument.ts";
import { ChoiceRow } from "../../../ui/components/ChoiceRow.tsx";
import type { Range } from "../../../ui/components/RangeSlider.tsx";
import { useValueOf } from "../../../ui/useNotifier.ts";
import { setClipSpeed } from "../timeline/edits/changeSpeed.ts";
import { evenSpeedOf, usedSourceSeconds } from "../timeline/times/clipSpeed.ts";
import { sameMomentOn } from "../timeline/times/sameMoment.ts";
import { useEditorSession } from "../useEditorSession.ts";
import { TimeRange } from "./controls/TimeRange.tsx";
import styles from "./motion.module.css";
import type { PanelTool } from "./tool.ts";

/** Plays a clip or video overlay, or a part of it, slower or faster. */
export const motion: PanelTool = {
	name: "motion",
	icon: "speed",
	remoteFlag: "motion",
	keepsOnLeave: true,
	isolatesItem: "clips",
	hidesTimeline: true,
	worksOn: ["video", "videoOverlay"],
	Panel: MotionPanel,
};

const speeds = [0.25, 0.5, 1, 2, 4];

function MotionPanel() {
	const session = useEditorSession();
	const [clipId] = useState(session.selectedId.value ?? "");
	const item = useValueOf(
		session.project,
		(project) => findItem(project, clipId)?.item,
	);
	// In the source's time, so that the handles stay on their pictures.
	const [part, setPart] = useState<Range>(() => [
		0,
		item ? usedSourceSeconds(item) : 0,
	]);
	const choices = useRef<{ speed: number; part: Range }[]>([]);
	const { playback, project, closed } = session;
	const [opened] = useState({ item, playheadSec: playback.playhead.value });
	/** The picture where the user stood has another time by now. */
	const goOnThere = useEffectEvent(() => {
		const { item: before, playheadSec } = opened;
		const now = findItem(project.value, clipId)?.item;
		if (!before || !now || closed.aborted) return;
		const sec = sameMomentOn(before, now, playheadSec - before.startSec);
		void playback.goTo(now.startSec + sec);
	});
	useEffect(() => () => goOnThere(), []);
	if (!item) return null;

	const choose = async (speed: number) => {
		choices.current.push({ speed, part });
		// From the start each time: what a shorter film cuts off is there again in a longer one.
		session.tryOut((project) =>
			choices.current.reduce(
				(film, { speed, part }) => setClipSpeed(film, clipId, speed, part),
				project,
			),
		);
		await session.sync.scheduleTimelineSync();
		const changed = findItem(session.project.value, clipId)?.item;
		if (!changed) return;
		const [from, to] = playedRange(changed, part);
		await playback.playPreviewRange(changed.startSec + from, to - from);
	};
	return (
		<div className={styles.panel}>
			<div className={styles.ends}>
				<span>{appStrings.slowDown}</span>
				<span>{appStrings.speedUp}</span>
			</div>
			<ChoiceRow
				label={appStrings.speed}
				choices={speeds.map((value) => ({ value, label: `${value}x` }))}
				value={evenSpeedOf(item, part)}
				onChange={(speed) => void choose(speed)}
			/>
			<TimeRange
				{...item}
				value={playedRange(item, part)}
				shortestSec={Math.min(0.2, item.durationSec)}
				onChange={([from, to]) =>
					setPart([sourceOffsetAt(item, from), sourceOffsetAt(item, to)])
				}
			/>
		</div>
	);
}

const playedRange = (
	item: Parameters<typeof playedSecondsOf>[0],
	[from, to]: Range,
): Range => [playedSecondsOf(item, from), playedSecondsOf(item, to)];
