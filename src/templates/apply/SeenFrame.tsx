import { type CSSProperties, type ReactNode, useState } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import { movedCrop } from "./movedCrop.ts";
import styles from "./SeenFrame.module.css";
import { usePictureMotion } from "./usePictureMotion.ts";

interface SeenFrameProps {
	item: TimelineItem;
	/** The shape of the place that shows it. */
	aspect: number;
	onChange: (item: TimelineItem) => void;
	/** The picture; it gets the frame's own style. */
	children: (style: CSSProperties) => ReactNode;
}

/** A picture in the shape of its place, where fingers choose which part of it is seen. */
export function SeenFrame({
	item,
	aspect,
	onChange,
	children,
}: SeenFrameProps) {
	const [held, setHeld] = useState<TimelineItem>();
	const motion = usePictureMotion({
		onMove: (by) => setHeld(movedCrop(item, aspect, by)),
		onEnd: (by) => {
			setHeld(undefined);
			onChange(movedCrop(item, aspect, by));
		},
	});
	const { cropLeft, cropTop, cropRight, cropBottom } = (held ?? item)
		.canvasTransform;
	const [width, height] = [cropRight - cropLeft, cropBottom - cropTop];
	const percent = (share: number) => `${100 * share}%`;
	return (
		<div className={styles.room}>
			<div
				className={styles.frame}
				style={{ "--ratio": aspect } as CSSProperties}
				role="img"
				aria-label={appStrings.crop}
				{...motion}
			>
				{children({
					position: "absolute",
					inlineSize: percent(1 / width),
					blockSize: percent(1 / height),
					left: percent(-cropLeft / width),
					top: percent(-cropTop / height),
					maxInlineSize: "none",
					objectFit: "fill",
				})}
			</div>
		</div>
	);
}
