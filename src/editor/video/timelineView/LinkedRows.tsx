import type { CSSProperties, ReactNode } from "react";
import styles from "./Timeline.module.css";

interface LinkedRowsProps {
	isMarked: boolean;
	isLinked: boolean;
	/** So many rows lie above them. */
	above: number;
	children: ReactNode;
}

/** The rows that follow their clips; a line from the switch for that leads to them. */
export function LinkedRows({
	isMarked,
	isLinked,
	above,
	children,
}: LinkedRowsProps) {
	return (
		<div
			className={styles.linked}
			data-marked={isMarked}
			data-on={isLinked}
			style={{ "--above": above } as CSSProperties}
		>
			{children}
		</div>
	);
}
