import type { ReactNode } from "react";
import { classNames } from "../components/classNames.ts";
import styles from "./AppScreenScaffold.module.css";

interface AppScreenScaffoldProps {
	/** A `TopBar`, as a rule. */
	bar: ReactNode;
	children: ReactNode;
	/** At most 650 pixels wide, in the middle: for pages of text and settings. */
	narrow?: boolean;
}

/** The frame of a screen: a bar above content that scrolls. */
export function AppScreenScaffold({
	bar,
	children,
	narrow,
}: AppScreenScaffoldProps) {
	return (
		<div className={styles.screen}>
			<div className={styles.bar}>{bar}</div>
			<div className={classNames(styles.content, narrow && styles.narrow)}>
				{children}
			</div>
		</div>
	);
}
