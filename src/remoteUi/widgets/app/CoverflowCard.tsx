/*
 * Draws the inside of one card: its media at the bottom, then the mask, the labels, the tag and
 * the words. An empty string counts as missing, and its part is left out.
 */
import { memo } from "react";
import { classNames } from "../../../ui/components/classNames.ts";
import { Compared } from "./beforeAfter.tsx";
import styles from "./Coverflow.module.css";
import { Media } from "./Media.tsx";

export interface CardItem {
	image: string;
	title: string;
	sub: string;
	tag: string;
	video: string;
	before: string;
	after: string;
}

interface CardFaceProps {
	/**
	 * Compared by identity in memo: while position changes, the row passes the same objects and
	 * the faces are not drawn again. A new object with equal texts does draw.
	 */
	item: CardItem;
	beforeLabel: string;
	afterLabel: string;
	sweepMs: number;
	/** So much of the sweep is over at first: neighbours don't go in step. */
	beginMs: number;
}

/** What a card shows: a picture, a film, or one picture before and after. */
export const CardFace = memo(function CardFace({
	item: { image, title, sub, tag, video, before, after },
	beforeLabel,
	afterLabel,
	sweepMs,
	beginMs,
}: CardFaceProps) {
	// Needs both pictures; then image and video are ignored. With only one of them, the card falls
	// back to image and video, the video coming after the image.
	const isCompared = !!before && !!after;
	return (
		<>
			{isCompared ? (
				<Compared
					before={before}
					after={after}
					periodMs={sweepMs}
					beginMs={beginMs}
					isFixed
				/>
			) : (
				(image || !video) && <Media path={image} />
			)}
			{!isCompared && video && <Media path={video} />}
			<span className={styles.mask} />
			{isCompared && beforeLabel && (
				<span className={classNames(styles.label, styles.before)}>
					{beforeLabel}
				</span>
			)}
			{isCompared && afterLabel && (
				<span className={classNames(styles.label, styles.after)}>
					{afterLabel}
				</span>
			)}
			{tag && <span className={styles.tag}>{tag}</span>}
			<span className={styles.words}>
				{title && <span className={styles.title}>{title}</span>}
				{sub && <span className={styles.sub}>{sub}</span>}
			</span>
		</>
	);
});
