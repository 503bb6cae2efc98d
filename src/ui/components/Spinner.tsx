import type { CSSProperties } from "react";
import styles from "./Spinner.module.css";

/** Something is going on, for a time nobody knows. */
export function Spinner({
	size = 32,
	label,
}: {
	size?: number;
	/** What a screen reader says; leave it out where a text says it already. */
	label?: string;
}) {
	return (
		<span
			className={styles.spinner}
			style={
				{
					inlineSize: size,
					blockSize: size,
					"--thick": `${Math.max(2, size / 12)}px`,
				} as CSSProperties
			}
			{...(label && { role: "status", "aria-label": label })}
		/>
	);
}
