import type { ReactNode } from "react";
import styles from "./PanelRows.module.css";

/** What an open tool shows below each other: a slider, choices, tabs. */
export function PanelRows({ children }: { children: ReactNode }) {
	return <div className={styles.rows}>{children}</div>;
}
