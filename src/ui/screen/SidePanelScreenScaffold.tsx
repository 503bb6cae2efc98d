import type { ReactNode } from "react";
import { Spinner } from "../components/Spinner.tsx";
import styles from "./SidePanelScreenScaffold.module.css";

interface SidePanelScreenScaffoldProps {
	bar: ReactNode;
	/** The picture or whatever the panel's tools work on. */
	children: ReactNode;
	/** A `ToolPanel`, as a rule: below in portrait, beside in landscape. */
	panel: ReactNode;
	/** What is being done to the content, which is covered meanwhile. */
	busy?: string;
}

/** The frame of a screen whose tools stand beside what they change. */
export function SidePanelScreenScaffold({
	bar,
	children,
	panel,
	busy,
}: SidePanelScreenScaffoldProps) {
	return (
		<div className={styles.screen}>
			<div className={styles.bar}>{bar}</div>
			<main className={styles.parts}>
				<div className={styles.content}>
					{children}
					{busy && (
						<div className={styles.busy}>
							<Spinner size={44} label={busy} />
						</div>
					)}
				</div>
				<div className={styles.panel}>{panel}</div>
			</main>
		</div>
	);
}
