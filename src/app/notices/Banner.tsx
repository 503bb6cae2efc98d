import type { ReactNode } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import styles from "./Banner.module.css";

interface BannerProps {
	/** What it says. */
	children: ReactNode;
	/** Stands before the words. */
	picture?: ReactNode;
	/** Stands behind them. */
	answer?: ReactNode;
	onClose: () => void;
}

/** A few words over whatever is open, with a way to be rid of them. */
export const Banner = ({ children, picture, answer, onClose }: BannerProps) => (
	<div className={styles.banner}>
		{picture}
		<div className={styles.text}>{children}</div>
		{answer}
		<IconButton
			icon="close"
			label={appStrings.close}
			size={20}
			onClick={onClose}
		/>
	</div>
);
