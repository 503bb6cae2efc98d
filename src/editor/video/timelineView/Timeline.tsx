/*
 * Renders the timeline from the stage's shown project, the selection and the focused group, and
 * hands its elements to one TimelineStage through refs. After a change to these, placeNew gives
 * new blocks their place; TimelineGestures listens on the same section that the stage has opened.
 * The rows come from trackGroupNames, filtered by what is shown, reordered on low screens and with
 * the linked groups in a common wrapper. The heights go to the style sheet as CSS variables.
 */
import {
	type CSSProperties,
	memo,
	useEffect,
	useLayoutEffect,
	useRef,
	useState,
} from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import { useMedia } from "../../../ui/useMedia.ts";
import { useValue, useValueOf } from "../../../ui/useNotifier.ts";
import {
	heightInUse,
	isLinkedGroup,
	isTrackGroupShown,
	type TrackGroup,
	trackGroupNames,
	trackGroups,
	trackHeights,
} from "../timeline/tracks/trackGroups.ts";
import { useEditorSession } from "../useEditorSession.ts";
import { AddMediaButton } from "./AddMediaButton.tsx";
import { TimelineGestures } from "./gestures/timelineGestures.ts";
import { ItemBlock } from "./item/ItemBlock.tsx";
import { LinkedRows } from "./LinkedRows.tsx";
import { MainHeader } from "./MainHeader.tsx";
import { RunningTake } from "./RunningTake.tsx";
import { filledFirst } from "./rowOrder.ts";
import { SideColumn } from "./SideColumn.tsx";
import { takeLane } from "./stage/takeLane.ts";
import { TimelineStage } from "./stage/timelineStage.ts";
import styles from "./Timeline.module.css";
import { TrackGroupRow } from "./TrackGroupRow.tsx";

/** Below this height there is no room for all rows. */
const isLowScreen = "(max-height: 779px)";

/** The project in time: it moves under the playhead, which stays in the middle. */
export const Timeline = memo(function Timeline() {
	const session = useEditorSession();
	// The function form keeps one stage across renders instead of building another each time.
	const [stage] = useState(() => new TimelineStage(session));
	const view = useRef<HTMLDivElement>(null);
	const rows = useRef<HTMLDivElement>(null);
	const project = useValue(stage.shown);
	const selectedId = useValue(session.selectedId);
	const focusedGroup = useValue(session.focusedGroup);
	const isLow = useMedia(isLowScreen);
	// The result is not needed; the call makes the timeline render when the take changes.
	useValue(session.voiceOver.take);
	// The selector ignores the playhead's value and asks the session for the lane again. Undefined
	// means that no take is drawn.
	const ofTake = useValueOf(session.playback.playhead, () => takeLane(session));
	useLayoutEffect(() => {
		// The section is rendered in every case, so its ref is set when this runs. The stage opens
		// before the gestures listen, and the cleanup goes the other way round.
		const element = view.current as HTMLDivElement;
		const close = stage.open(element);
		const stopGestures = new TimelineGestures(stage).listen(element);
		return () => {
			stopGestures();
			close();
		};
	}, [stage]);
	// biome-ignore lint/correctness/useExhaustiveDependencies: new blocks need a place
	useLayoutEffect(
		() => stage.placeNew(),
		[stage, project, focusedGroup, selectedId, ofTake],
	);
	// Whoever selects an item on the picture sees it here, too.
	// biome-ignore lint/correctness/useExhaustiveDependencies: unfolding a group moves its lanes
	useEffect(() => {
		// Without groups the rows are not rendered and the ref is null.
		if (rows.current && selectedId !== undefined)
			scrollToItem(rows.current, selectedId);
	}, [selectedId, focusedGroup]);
	const shown = { focusedGroup, selectedId, takeLane: ofTake };
	const { videoClips } = project;
	const seen = trackGroupNames.filter((group) =>
		isTrackGroupShown(project, group, shown),
	);
	// The order matters for --in-use, which counts rows down to the last filled one. With nothing
	// unfolded, a single filled row in third place gives 210 px, in first place 128 px.
	const groups = isLow ? filledFirst(seen, project) : seen;
	const heights = trackHeights(project, shown);
	const rowOf = (group: TrackGroup) => (
		<TrackGroupRow
			key={group}
			group={group}
			items={project[trackGroups[group]]}
			stage={stage}
			selectedId={selectedId}
			isBusy={group === "audio" && ofTake !== undefined}
		/>
	);
	// Empty while an unlinked group is unfolded; then no wrapper is rendered.
	const linked = groups.filter(isLinkedGroup);
	return (
		<section
			ref={view}
			className={styles.timeline}
			style={
				{
					"--all": `${heights.all}px`,
					"--filled": `${heights.filled}px`,
					"--in-use": `${heightInUse(project, groups, shown)}px`,
				} as CSSProperties
			}
			aria-label={appStrings.timeline}
			data-timeline
		>
			<canvas ref={stage.addMainTrack} className={styles.pictures} />
			<div ref={stage.addMainLayer} className={styles.mainTrack}>
				{videoClips.map((clip, index) => {
					const before = videoClips[index - 1];
					const ids = [before?.clipId, clip.clipId];
					// A cut with a transition keeps its fromId. One without loses it while the
					// clip on either side is selected. The first clip has none before it and gets
					// undefined either way.
					const isCutFree = before?.transition || !ids.includes(selectedId);
					return (
						<ItemBlock
							key={clip.clipId}
							item={clip}
							track="videoClips"
							stage={stage}
							isSelected={clip.clipId === selectedId}
							fromId={isCutFree ? before?.clipId : undefined}
							transition={before?.transition}
							transitionSec={before && overlapSec(before, clip)}
						/>
					);
				})}
			</div>
			{groups.length > 0 && (
				<div ref={rows} className={styles.rows} data-lanes>
					<div className={styles.rowsInside}>
						<div ref={stage.addLayer} className={styles.rowsLayer}>
							{groups.map((group) => {
								if (!isLinkedGroup(group)) return rowOf(group);
								// The first of them brings the others along.
								if (group !== linked[0]) return undefined;
								// The number for `above` counts groups, not lanes: with overlays
								// and audio before the linked rows it is 2.
								return (
									<LinkedRows
										key="linked"
										isMarked={!focusedGroup}
										isLinked={project.linkMode}
										above={groups.indexOf(group)}
									>
										{linked.map(rowOf)}
									</LinkedRows>
								);
							})}
						</div>
						{ofTake !== undefined && (
							<RunningTake stage={stage} lane={ofTake} />
						)}
					</div>
				</div>
			)}
			{/* Above the rows, whose first one lies beside its lower end. */}
			<div ref={stage.addLayer} className={styles.layer}>
				<SideColumn />
				<MainHeader />
			</div>
			<div ref={stage.snapLine.add} className={styles.snapLine} hidden />
			<div ref={stage.addNeedle} className={styles.playhead} />
			<AddMediaButton stage={stage} />
		</section>
	);
});

/** In whole milliseconds: positions are rounded a little differently after each edit. */
const overlapSec = (clip: TimelineItem, next: TimelineItem) =>
	Math.round(1000 * Math.max(0, itemEndSec(clip) - next.startSec)) / 1000;

/**
 * Scrolls the rows just far enough to bring an item into sight.
 */
function scrollToItem(rows: HTMLElement, clipId: string): void {
	const item = rows.querySelector(`[data-item="${CSS.escape(clipId)}"]`);
	// Clips of the main track lie outside the rows, so selecting one ends here.
	if (!item) return;
	const { top, bottom } = item.getBoundingClientRect();
	const sight = rows.getBoundingClientRect();
	// Negative if the item sticks out at the top, as `below` is positive if it does at the bottom.
	// In a view from 0 to 108, an item from 90 to 126 scrolls by 18; one in full sight scrolls by
	// 0. If it sticks out at both ends, the top wins.
	const above = Math.min(0, top - sight.top);
	const below = Math.max(0, bottom - sight.bottom);
	rows.scrollBy({ top: above || below, behavior: "smooth" });
}
