import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { formatDecimal } from "../../../../ui/formatDecimal.ts";
import { Icon } from "../../../../ui/icons/Icon.tsx";
import { animationSpan } from "../../timeline/times/clipAnimations.ts";
import styles from "./ItemBlock.module.css";

/** Shows on a clip when and how long it is animated. */
export function AnimationWindows({ item }: { item: TimelineItem }) {
	const { durationSec } = item;
	const windows: [file: string | undefined, fromSec: number, toSec: number][] =
		[
			[item.animationStartFilePath, 0, item.animationStartDurationSec],
			[
				item.animationEndFilePath,
				durationSec - item.animationEndDurationSec,
				durationSec,
			],
			[item.animationComboFilePath, ...animationSpan(item, "combo")],
		];
	const share = (seconds: number) => `${(100 * seconds) / durationSec}%`;
	return windows.map(
		([file, fromSec, toSec]) =>
			file &&
			toSec > fromSec && (
				<span
					key={`${file} ${fromSec}`}
					className={styles.animation}
					data-mark
					style={{
						// Short ones are wider than they last, and stay on their clip.
						...(toSec === durationSec
							? { right: 0 }
							: { left: share(fromSec) }),
						width: share(toSec - fromSec),
					}}
				>
					<Icon name="animations" size={14} />
					{formatDecimal(toSec - fromSec, 2)} s
				</span>
			),
	);
}
