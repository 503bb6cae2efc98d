import type { ReactNode } from "react";
import type { IconName } from "../icons/drawings.ts";
import { Icon } from "../icons/Icon.tsx";
import styles from "./EmptyState.module.css";

interface EmptyStateProps {
	icon: IconName;
	title: string;
	/** What will be here, or why it is not. */
	text?: string;
	/** The button that changes it. */
	action?: ReactNode;
}

/** Stands where a list would be: nothing yet, nothing found, or a failure. */
export function EmptyState({ icon, title, text, action }: EmptyStateProps) {
	return (
		<div className={styles.empty}>
			<span className={styles.icon}>
				<Icon name={icon} size={32} />
			</span>
			<p className={styles.title}>{title}</p>
			{text && <p className={styles.text}>{text}</p>}
			{action && <div className={styles.action}>{action}</div>}
		</div>
	);
}
