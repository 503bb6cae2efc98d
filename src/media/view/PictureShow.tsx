import { useState } from "react";
import { classNames } from "../../ui/components/classNames.ts";
import { useReducedMotion } from "../../ui/motion/useReducedMotion.ts";
import { MediaView } from "./MediaView.tsx";
import styles from "./PictureShow.module.css";

/** As long as a picture takes to come nearer, and to go back. */
const cycleSec = 0.8;

interface PictureShowProps {
	/** Two at least. */
	paths: readonly string[];
	className?: string;
}

/** One picture after the other, without end: each comes nearer, and a flash leads to the next. */
export function PictureShow({ paths, className }: PictureShowProps) {
	const [turn, setTurn] = useState(0);
	const isStill = useReducedMotion();
	const shown = turn % paths.length;
	const next = (shown + 1) % paths.length;
	return (
		<span
			className={classNames(styles.show, isStill && styles.still, className)}
		>
			{/* The next one is there before it is seen. */}
			{[shown, next].map((at) => (
				<span
					key={at}
					data-at={at}
					className={styles.picture}
					hidden={at !== shown}
				>
					<MediaView path={paths[at] as string} />
				</span>
			))}
			<span
				className={styles.flash}
				onAnimationIteration={({ elapsedTime }) => {
					// Every other time the picture is as near as it comes.
					if (Math.round(elapsedTime / cycleSec) % 2) setTurn(turn + 1);
				}}
			/>
		</span>
	);
}
