/*
 * Lays the first picture over the second and keeps the place of the line in the --split property
 * of the outer element. A pressed pointer and the range input both write it through splitAt, with
 * no React render.
 */
import { type PointerEvent, type ReactNode, useRef } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import styles from "./BeforeAfter.module.css";

interface BeforeAfterProps {
	before: ReactNode;
	after: ReactNode;
}

/** Two pictures of one size, the first up to a line that follows the finger. */
export function BeforeAfter({ before, after }: BeforeAfterProps) {
	const view = useRef<HTMLDivElement>(null);
	const splitAt = (share: number) =>
		view.current?.style.setProperty("--split", `${share}`);
	const follow = ({ currentTarget, clientX, buttons }: PointerEvent) => {
		// A mouse that only hovers sends moves too, with buttons at 0.
		if (!buttons) return;
		const { left, width } = currentTarget.getBoundingClientRect();
		// A press 50 px into a view 200 px wide gives 0.25; beyond the edges it stays at 0 or 1.
		splitAt(Math.min(1, Math.max(0, (clientX - left) / width)));
	};
	return (
		<div
			ref={view}
			className={styles.view}
			onPointerDown={follow}
			onPointerMove={follow}
		>
			{after}
			<div className={styles.before}>{before}</div>
			<span className={styles.line} />
			<input
				type="range"
				className={styles.slider}
				aria-label={appStrings.swipeToCompare}
				min={0}
				max={1}
				step={0.05}
				defaultValue={0.5}
				onInput={({ currentTarget }) => splitAt(Number(currentTarget.value))}
			/>
		</div>
	);
}
