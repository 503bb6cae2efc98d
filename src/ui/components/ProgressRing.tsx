import styles from "./ProgressRing.module.css";

interface ProgressRingProps {
	/** From 0 to 1. */
	value: number;
	size?: number;
	/** What is on its way, for screen readers. */
	label: string;
}

/** How far something is, with the percentage inside when there is room. */
export function ProgressRing({ value, size = 130, label }: ProgressRingProps) {
	const done = Math.min(1, Math.max(0, value));
	const percent = Math.trunc(done * 100);
	const thick = size >= 60 ? 6 : 10;
	return (
		<span
			className={styles.ring}
			style={{ inlineSize: size, blockSize: size }}
			role="progressbar"
			aria-label={label}
			aria-valuenow={percent}
		>
			<svg viewBox="0 0 100 100" strokeWidth={thick} aria-hidden="true">
				<circle className={styles.track} cx="50" cy="50" r={50 - thick / 2} />
				<circle
					className={styles.done}
					cx="50"
					cy="50"
					r={50 - thick / 2}
					pathLength="1"
					strokeDasharray="1 2"
					strokeDashoffset={1 - done}
					visibility={done > 0 ? undefined : "hidden"}
				/>
			</svg>
			{size >= 60 && <span className={styles.text}>{percent}%</span>}
		</span>
	);
}
