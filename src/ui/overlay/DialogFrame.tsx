import type { ReactNode } from "react";
import styles from "./DialogFrame.module.css";

/** The body that all dialogs share: a card of a fixed width that never exceeds the screen. */
export function DialogFrame({
	width = 525,
	children,
}: {
	width?: number;
	children: ReactNode;
}) {
	return (
		<div className={styles.dialog} style={{ width }}>
			{children}
		</div>
	);
}
