/*
 * Draws a labelled bar over a clip for its start, end and combo animations, each just when its
 * file path is set. Window turns seconds into CSS lengths through the --scale variable, so a new
 * scale resizes the bars without a render.
 */
import type { TimelineItem } from "../../project/timelineItem.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import styles from "./ItemBlock.module.css";

/** Shows on a clip when and how long it is animated. */
export function AnimationWindows({ item }: { item: TimelineItem }) {
	// An end animation is placed back from the clip's end: 1.5 s in a 5 s clip starts at 3.5 s.
	const { durationSec, animationComboStartSec, animationComboEndSec } = item;
	return (
		<>
			{item.animationStartFilePath && (
				<Window fromSec={0} lengthSec={item.animationStartDurationSec} />
			)}
			{item.animationEndFilePath && (
				<Window
					fromSec={durationSec - item.animationEndDurationSec}
					lengthSec={item.animationEndDurationSec}
				/>
			)}
			{item.animationComboFilePath && (
				<Window
					fromSec={animationComboStartSec}
					lengthSec={animationComboEndSec - animationComboStartSec}
				/>
			)}
		</>
	);
}

function Window({
	fromSec,
	lengthSec,
}: {
	fromSec: number;
	lengthSec: number;
}) {
	// An empty or reversed span, such as a combo whose end equals its start, draws nothing.
	if (lengthSec <= 0) return null;
	const pixels = (seconds: number) => `calc(var(--scale) * ${seconds}px)`;
	return (
		<span
			className={styles.animation}
			style={{ left: pixels(fromSec), width: pixels(lengthSec) }}
		>
			<Icon name="animations" size={14} />
			{lengthSec.toFixed(2)} s
		</span>
	);
}
