import {
	easings,
	type KeyframeEasing,
} from "../../../../../engine/keyframes/easings.ts";
import { itemId } from "../../../../content/catalog/catalogItem.ts";
import type { MediaItem } from "../../../../content/catalog/contentData.ts";
import styles from "./EasingPreview.module.css";

const steps = 40;

interface EasingPreviewProps {
	item: MediaItem;
	moves: boolean;
}

/** The way from one value to the next as a line, and a dot that moves like it. */
export function EasingPreview({ item, moves }: EasingPreviewProps) {
	const ease = easings[itemId(item) as KeyframeEasing];
	const values = Array.from({ length: steps + 1 }, (_, step) =>
		ease(step / steps),
	);
	const points = values.map(
		(value, step) =>
			`${(12 + step).toFixed(1)},${(40 - value * 22).toFixed(1)}`,
	);
	const pace = values.map((value) => value.toFixed(3)).join();
	return (
		<svg className={styles.preview} viewBox="0 0 64 64" aria-hidden="true">
			<polyline points={points.join(" ")} />
			{moves && (
				<circle
					cx="12"
					cy="54"
					r="3"
					style={{ animationTimingFunction: `linear(${pace})` }}
				/>
			)}
		</svg>
	);
}
