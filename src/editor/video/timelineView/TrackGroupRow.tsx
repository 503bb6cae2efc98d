import { useLayoutEffect, useRef } from "react";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { IconButton } from "../../../ui/components/IconButton.tsx";
import { useValue } from "../../../ui/useNotifier.ts";
import { type TrackGroup, trackGroups } from "../timeline/trackGroups.ts";
import { toggleTrackGroupFocus } from "./groupFocus.ts";
import { groupLooks } from "./groupLooks.ts";
import { ItemBlock } from "./ItemBlock.tsx";
import styles from "./Timeline.module.css";
import type { TimelineStage } from "./timelineStage.ts";

interface TrackGroupRowProps {
	group: TrackGroup;
	items: readonly TimelineItem[];
	stage: TimelineStage;
	selectedId?: string;
}

/** The items of one kind, in one row or, once it is tapped, in all their lanes. */
export function TrackGroupRow({
	group,
	items,
	stage,
	selectedId,
}: TrackGroupRowProps) {
	const { session } = stage;
	const row = useRef<HTMLDivElement>(null);
	const isFocused = useValue(session.focusedGroup) === group;
	const { icon, color, label } = groupLooks[group];
	useLayoutEffect(
		() => stage.addGroup(group, row.current as HTMLDivElement),
		[stage, group],
	);
	return (
		<div ref={row} className={styles.group} data-focused={isFocused}>
			<span className={styles.header}>
				<IconButton
					icon={icon}
					label={label()}
					size={22}
					aria-expanded={isFocused}
					onClick={() => toggleTrackGroupFocus(session, group)}
				/>
			</span>
			<button
				type="button"
				className={styles.groupRow}
				tabIndex={-1}
				aria-hidden
				onClick={() => toggleTrackGroupFocus(session, group)}
			/>
			{items.map((item) => (
				<ItemBlock
					key={item.clipId}
					item={item}
					track={trackGroups[group]}
					stage={stage}
					isSelected={item.clipId === selectedId}
					color={color}
				/>
			))}
		</div>
	);
}
