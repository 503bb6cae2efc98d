import { memo, useLayoutEffect, useRef } from "react";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { areCaptions } from "../../../../project/captions.ts";
import type { TrackName } from "../../../../project/projectDocument.ts";
import type {
	ClipTransition,
	TimelineItem,
} from "../../../../project/timelineItem.ts";
import { formatMinutesSeconds } from "../../../../ui/formatMinutesSeconds.ts";
import { toggleItemSelection } from "../groupFocus.ts";
import type { ItemColors } from "../groupLooks.ts";
import type { TimelineStage } from "../stage/timelineStage.ts";
import { hasLabel, hasStrip, stripFor } from "../strips/stripFor.ts";
import { AnimationWindows } from "./AnimationWindows.tsx";
import { EdgeHandle } from "./EdgeHandle.tsx";
import { InspectedKeyframes } from "./InspectedKeyframes.tsx";
import styles from "./ItemBlock.module.css";
import { ItemLabel } from "./ItemLabel.tsx";
import { moveByKey, movingKeys } from "./itemKeys.ts";
import { KeyframeMarks } from "./KeyframeMarks.tsx";
import { TransitionButton } from "./TransitionButton.tsx";
import { useSpokenName } from "./useItemName.ts";

interface ItemBlockProps {
	item: TimelineItem;
	track: TrackName;
	stage: TimelineStage;
	isSelected: boolean;
	colors?: ItemColors;
	/** The clip before, when one may choose how it passes into this one. */
	fromId?: string;
	transition?: ClipTransition;
	transitionSec?: number;
}

/** An item on the timeline; the stage places it. */
export const ItemBlock = memo(function ItemBlock({
	item,
	track,
	stage,
	isSelected,
	colors,
	fromId,
	transition,
	transitionSec = 0,
}: ItemBlockProps) {
	const block = useRef<HTMLDivElement>(null);
	const media = useRef<HTMLSpanElement>(null);
	const { clipId } = item;
	useLayoutEffect(() => {
		const strip = media.current && stripFor(track, media.current, stage);
		return stage.blocks.add(clipId, block.current as HTMLDivElement, strip);
	}, [stage, clipId, track]);
	const name = useSpokenName(item, track);
	const isMovable = track !== "videoClips" && !areCaptions(item);
	return (
		<div
			ref={block}
			className={styles.block}
			data-item={clipId}
			data-movable={isMovable || undefined}
			data-selected={isSelected || undefined}
		>
			<button
				type="button"
				className={styles.body}
				style={colors && { background: colors.block, color: colors.words }}
				aria-pressed={isSelected}
				aria-label={`${name}, ${formatMinutesSeconds(item.durationSec)}`}
				onClick={() => toggleItemSelection(stage.session, clipId)}
				{...(isMovable && {
					"aria-keyshortcuts": movingKeys,
					onKeyDown: (event) => moveByKey(stage.session, clipId, event),
				})}
			>
				{hasStrip(track) && <span ref={media} className={styles.strip} />}
				{hasLabel(track) && <ItemLabel item={item} name={name} track={track} />}
				{item.audioFilter && (
					<span className={styles.voiceEffect}>{appStrings.voiceEffect}</span>
				)}
				{hasStrip(track) && <AnimationWindows item={item} />}
			</button>
			{fromId !== undefined && (
				<TransitionButton
					session={stage.session}
					fromId={fromId}
					transition={transition}
					transitionSec={transitionSec}
					clipSec={item.durationSec}
				/>
			)}
			{!isSelected && item.keyframeTimes.length > 0 && (
				<InspectedKeyframes clipId={clipId} stage={stage} />
			)}
			{isSelected && (
				<>
					<KeyframeMarks item={item} stage={stage} />
					<EdgeHandle edge="start" item={item} stage={stage} />
					<EdgeHandle edge="end" item={item} stage={stage} />
				</>
			)}
		</div>
	);
}, isSameBlock);

/** Where an item lies is the stage's business, but for what the selected one shows. */
function isSameBlock(before: ItemBlockProps, now: ItemBlockProps): boolean {
	if (
		before.isSelected !== now.isSelected ||
		before.colors !== now.colors ||
		before.fromId !== now.fromId ||
		before.transition !== now.transition ||
		before.transitionSec !== now.transitionSec ||
		before.stage !== now.stage
	)
		return false;
	const [a, b] = [before.item, now.item];
	if (a === b) return true;
	const keys = Object.keys(b) as (keyof TimelineItem)[];
	const isPlaced = (key: keyof TimelineItem) =>
		key === "rowIndex" || (key === "startSec" && !now.isSelected);
	return keys.every((key) => a[key] === b[key] || isPlaced(key));
}
