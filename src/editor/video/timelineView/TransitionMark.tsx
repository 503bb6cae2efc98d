import type { ClipTransition } from "../../../project/timelineItem.ts";
import { Icon } from "../../../ui/icons/Icon.tsx";
import styles from "./ItemBlock.module.css";

/** Shows how long one clip passes into the next, at the start of the next. */
export function TransitionMark({
	transition,
	clipSec,
}: {
	transition: ClipTransition;
	/** How long the clip is that it leads into. */
	clipSec: number;
}) {
	const { durationSec } = transition;
	return (
		<span
			className={styles.transition}
			data-mark
			style={{ width: `${(100 * durationSec) / clipSec}%` }}
		>
			<Icon name="chevronsRight" size={20} />
			{durationSec.toFixed(2)} s
		</span>
	);
}
