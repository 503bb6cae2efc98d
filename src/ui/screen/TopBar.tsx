import type { ReactNode } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { AutoFitText } from "../components/AutoFitText.tsx";
import { IconButton } from "../components/IconButton.tsx";
import { useLayer } from "../overlay/useLayer.ts";
import styles from "./TopBar.module.css";

interface TopBarProps {
	title?: string;
	/** Closes the screen when absent; `null` leaves the button out. */
	onBack?: (() => void) | null;
	/** At the end: the screen's own buttons. */
	children?: ReactNode;
}

/** The bar at the top of a screen: the way back, its title, its buttons. */
export function TopBar({ title, onBack, children }: TopBarProps) {
	const layer = useLayer();
	return (
		<header className={styles.bar}>
			{onBack === null ? (
				<span />
			) : (
				<IconButton
					icon="back_arrow"
					label={appStrings.back}
					onClick={onBack ?? (() => layer.close())}
				/>
			)}
			{title ? (
				<h1 className={styles.title}>
					<AutoFitText lines={2}>{title}</AutoFitText>
				</h1>
			) : (
				<span />
			)}
			<div className={styles.actions}>{children}</div>
		</header>
	);
}
