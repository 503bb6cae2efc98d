import {
	easings,
	type KeyframeEasing,
} from "../../../../engine/keyframes/easings.ts";

const steps = 40;

/** The way from one value to the next as a line; some go beyond both ends. */
export function EasingCurve({ easing }: { easing: KeyframeEasing }) {
	const points = Array.from({ length: steps + 1 }, (_, step) => {
		const x = step / steps;
		return `${(4 + x * 32).toFixed(1)},${(30 - easings[easing](x) * 20).toFixed(1)}`;
	});
	return (
		<svg viewBox="0 0 40 40" width="40" height="40" aria-hidden="true">
			<polyline
				points={points.join(" ")}
				fill="none"
				stroke="currentColor"
				strokeWidth="2"
				strokeLinecap="round"
				strokeLinejoin="round"
			/>
		</svg>
	);
}
