import type { ReactNode } from "react";
import styles from "./ControlsToCome.module.css";

/** The controls stand where they will be, but can't be used yet. */
export const ControlsToCome = ({ children }: { children: ReactNode }) => (
	<div className={styles.waiting} inert>
		{children}
	</div>
);
