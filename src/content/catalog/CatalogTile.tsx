import { type ComponentType, memo, useEffect, useRef, useState } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { mediaKindOfPath } from "../../media/view/mediaKind.ts";
import { classNames } from "../../ui/components/classNames.ts";
import { ProgressRing } from "../../ui/components/ProgressRing.tsx";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { useValue, useValueOf } from "../../ui/useNotifier.ts";
import { whenStill } from "../../ui/whenStill.ts";
import styles from "./CatalogTile.module.css";
import type { CatalogChoice } from "./catalogChoice.ts";
import { itemName } from "./catalogItem.ts";
import type { MediaItem } from "./contentData.ts";
import { StillWhileScrolled, stillOf } from "./StillWhileScrolled.tsx";
import { watchSight } from "./watchSight.ts";

/** Shows what an item is like; it moves only while it is in sight. */
export type ItemPreview = ComponentType<{ item: MediaItem; moves: boolean }>;

/** By then, the tiles in sight have their pictures. */
const aheadMs = 400;

interface CatalogTileProps {
	item: MediaItem;
	isChosen: boolean;
	choice: CatalogChoice;
	onTap: (item: MediaItem) => void;
	/** It is in sight when the panel opens, and shows its picture at once. */
	comesFirst: boolean;
	/** The section that it begins, on a new row. */
	begins?: string;
	Preview?: ItemPreview;
}

/** One choice of a catalog, which shows its picture once it has come into sight. */
export const CatalogTile = memo(function CatalogTile({
	item,
	isChosen,
	choice,
	onTap,
	comesFirst,
	begins,
	Preview = Picture,
}: CatalogTileProps) {
	const tile = useRef<HTMLButtonElement>(null);
	const [isInSight, setInSight] = useState(comesFirst);
	const [wasInSight, setWasInSight] = useState(comesFirst);
	const isStill =
		Preview === Picture && mediaKindOfPath(item.filePath) === "image";
	useEffect(() => {
		if (!tile.current) return;
		const stop = watchSight(tile.current, (isInSight) => {
			setInSight(isInSight);
			if (!isInSight) return;
			setWasInSight(true);
			// Nothing about it changes any more while one scrolls.
			if (isStill) stop();
		});
		return stop;
	}, [isStill]);
	// Light ones are there before anybody scrolls to them, but after those in sight.
	const isLight = Preview === Picture && stillOf(item.filePath) !== undefined;
	useEffect(() => {
		if (!isLight || wasInSight) return;
		let callOff = () => {};
		const timer = setTimeout(() => {
			callOff = whenStill(() => setWasInSight(true));
		}, aheadMs);
		return () => {
			clearTimeout(timer);
			callOff();
		};
	}, [isLight, wasInSight]);
	return (
		<button
			ref={tile}
			type="button"
			aria-pressed={isChosen}
			tabIndex={-1}
			className={styles.tile}
			data-section={begins}
			// The second of two quick taps would take back what the first one chose.
			onClick={({ detail: taps }) => (taps > 1 && isChosen) || onTap(item)}
		>
			<span className={styles.picture}>
				{wasInSight && <Preview item={item} moves={isInSight} />}
				<TileState item={item} choice={choice} />
			</span>
			<span className={styles.name} dir="auto">
				{itemName(item)}
			</span>
		</button>
	);
});

function Picture({ item, moves }: { item: MediaItem; moves: boolean }) {
	return (
		<StillWhileScrolled path={item.filePath} isInSight={moves}>
			<MediaView
				path={item.filePath}
				video={{ paused: !moves }}
				className={styles.moving}
			/>
		</StillWhileScrolled>
	);
}

function TileState({
	item,
	choice,
}: Pick<CatalogTileProps, "item" | "choice">) {
	const state = useValue(choice.stateOf(item));
	const isPending = useValueOf(
		choice.pending,
		(pending) => pending?.item === item,
	);
	if (typeof state === "number")
		return (
			<span className={classNames(styles.state, styles.late)}>
				<ProgressRing value={state} size={28} label={appStrings.downloading} />
			</span>
		);
	if (isPending)
		return (
			<span className={classNames(styles.state, styles.late)}>
				<Spinner size={24} />
			</span>
		);
	if (state === "ready") return null;
	return (
		<span className={styles.badge}>
			{state === "failed" ? (
				<Icon name="refresh" size={16} label={appStrings.retry} />
			) : (
				<Icon name="save" size={16} label={appStrings.download} />
			)}
		</span>
	);
}

interface NoneTileProps {
	isChosen: boolean;
	onTap: () => void;
}

export function NoneTile({ isChosen, onTap }: NoneTileProps) {
	return (
		<button
			type="button"
			aria-pressed={isChosen}
			tabIndex={-1}
			className={styles.tile}
			onClick={() => onTap()}
		>
			<span className={classNames(styles.picture, styles.none)}>
				<Icon name="none" size={28} />
			</span>
			<span className={styles.name}>{appStrings.transitionNone}</span>
		</button>
	);
}
