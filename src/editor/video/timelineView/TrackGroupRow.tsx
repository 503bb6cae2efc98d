/*
 * Renders one group of items with a header icon and, while it is empty, an invitation to add
 * something. The header and the row behind the items both toggle the group's focus in the session,
 * and the component reads that focus back to know whether it is unfolded. The blocks get the
 * stage, too, with which the row registers its own element.
 */
import { useLayoutEffect, useRef } from "react";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { IconButton } from "../../../ui/components/IconButton.tsx";
import { Icon } from "../../../ui/icons/Icon.tsx";
import { useValue } from "../../../ui/useNotifier.ts";
import {
	type TrackGroup,
	trackGroups,
} from "../timeline/tracks/trackGroups.ts";
import { startOnlyTool } from "../tools/openGroups.ts";
import { toggleTrackGroupFocus } from "./groupFocus.ts";
import { groupLooks, itemColors } from "./groupLooks.ts";
import { ItemBlock } from "./item/ItemBlock.tsx";
import type { TimelineStage } from "./stage/timelineStage.ts";
import styles from "./Timeline.module.css";

interface TrackGroupRowProps {
	group: TrackGroup;
	items: readonly TimelineItem[];
	stage: TimelineStage;
	selectedId?: string;
	/** Something comes to be here: it need not invite. */
	isBusy?: boolean;
}

/** The items of one kind, in one row or, once it is tapped, in all their lanes. */
export function TrackGroupRow({
	group,
	items,
	stage,
	selectedId,
	isBusy,
}: TrackGroupRowProps) {
	const { session } = stage;
	const row = useRef<HTMLDivElement>(null);
	const isFocused = useValue(session.focusedGroup) === group;
	const { icon, label, invitation } = groupLooks[group];
	// An empty audio row stops inviting while a voice is recorded, because isBusy is set then.
	const isInviting = !items.length && !isBusy && invitation !== undefined;
	// React sets refs before layout effects run, so the element is there. What addGroup returns
	// serves as the cleanup.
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
				// Once it is unfolded, the bar has a button of the same name.
				{...((!isInviting || isFocused) && {
					tabIndex: -1,
					"aria-hidden": true,
				})}
				onClick={() => {
					toggleTrackGroupFocus(session, group);
					// Reads the focus after the toggle: a tool starts when this tap has unfolded
					// the group, not when it has folded it.
					if (isInviting && session.focusedGroup.value) startOnlyTool(session);
				}}
			>
				{isInviting && (
					<span ref={stage.addInvitation} className={styles.invitation}>
						<Icon name="plus" size={15} />
						{invitation()}
					</span>
				)}
			</button>
			{items.map((item) => (
				<ItemBlock
					key={item.clipId}
					item={item}
					track={trackGroups[group]}
					stage={stage}
					isSelected={item.clipId === selectedId}
					colors={itemColors(group, item)}
				/>
			))}
		</div>
	);
}
