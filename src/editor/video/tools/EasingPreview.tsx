import {
	easings,
	type KeyframeEasing,
} from "../../../../engine/keyframes/easings.ts";
import type { MediaItem } from "../../../content/catalog/contentData.ts";
import { itemId } from "../../catalog/catalogItem.ts";
import styles from "./EasingPreview.module.css";

const steps = 40;

/** The way from one value to the next as a line, and a dot that moves like it. */
export function EasingPreview({
	item,
	moves,
}: {
	item: MediaItem;
	moves: boolean;
}) {
	const ease = easings[itemId(item) as KeyframeEasing];
	const values = Array.from({ length: steps + 1 }, (_, step) =>
		ease(step / steps),
	);
	const points = values.map(
		(value, step) =>
			`${(12 + (step / steps) * 40).toFixed(1)},${(42 - value * 22).toFixed(1)}`,
	);
	return (
		<span className={styles.preview}>
			<svg viewBox="0 0 64 64" aria-hidden="true">
				<polyline points={points.join(" ")} />
			</svg>
			{moves && (
				<span
					className={styles.dot}
					style={{
						animationTimingFunction: `linear(${values.map((value) => value.toFixed(3)).join()})`,
					}}
				/>
			)}
		</span>
	);
}
