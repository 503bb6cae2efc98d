import type { ReactNode } from "react";
import styles from "./ToolPanel.module.css";

/** Where tools put their controls: a sheet along the lower edge in portrait, a box in landscape. */
export function ToolPanel({ children }: { children: ReactNode }) {
	return <div className={styles.panel}>{children}</div>;
}
