import type { ReactNode } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { useReducedMotion } from "../../ui/motion/useReducedMotion.ts";
import styles from "./StorePage.module.css";

interface StorePageProps {
	/** A picture or film of what it is about. */
	media?: string;
	/** What is offered, in a few words. */
	head: ReactNode;
	/** Stays in sight: the price and the button. */
	foot: ReactNode;
	onClose: () => void;
	/** So long only going back closes it. */
	closeAfterSec: number;
	onRestore?: () => void;
	children: ReactNode;
}

/** The frame of a page that offers something: as easy to leave as to follow. */
export function StorePage({
	media,
	head,
	foot,
	onClose,
	closeAfterSec,
	onRestore,
	children,
}: StorePageProps) {
	const isStill = useReducedMotion();
	return (
		<main className={styles.page}>
			<div className={styles.media}>
				{media && <MediaView path={media} video={{ paused: isStill }} />}
			</div>
			<div className={styles.bar}>
				{onRestore ? (
					<button type="button" className={styles.restore} onClick={onRestore}>
						{appStrings.restore}
					</button>
				) : (
					<span />
				)}
				<button
					type="button"
					className={styles.close}
					style={{ animationDelay: `${closeAfterSec}s` }}
					aria-label={appStrings.close}
					onClick={onClose}
				>
					<Icon name="close" size={22} />
				</button>
			</div>
			<header className={styles.head}>{head}</header>
			<div className={styles.body}>{children}</div>
			<footer className={styles.foot}>{foot}</footer>
		</main>
	);
}
