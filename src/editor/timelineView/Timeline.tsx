/*
 * Renders the main track's clips as buttons and leaves their placing and movement to one
 * TimelineStage. React supplies the elements: each block registers itself with the stage, which
 * opens on the outer view, and gestures on that view act through the same stage. A change of the
 * clips makes the stage place the blocks again.
 */
import { memo, useLayoutEffect, useRef, useState } from "react";
import type { TimelineItem } from "../../project/timelineItem.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { useEditorSession } from "../useEditorSession.ts";
import styles from "./Timeline.module.css";
import { TimelineGestures } from "./timelineGestures.ts";
import { TimelineStage } from "./timelineStage.ts";

/** The project in time: it moves under the playhead, which stays in the middle. */
export const Timeline = memo(function Timeline() {
	const session = useEditorSession();
	// The initializer runs on mount and not on later renders, so blocks and gestures keep sharing
	// this stage.
	const [stage] = useState(() => new TimelineStage(session));
	const view = useRef<HTMLDivElement>(null);
	const { videoClips } = useValue(session.project);
	const selectedId = useValue(session.selectedId);
	useLayoutEffect(() => {
		const element = view.current as HTMLDivElement;
		const close = stage.open(element);
		const stopGestures = new TimelineGestures(stage).listen(element);
		// Gestures stop first, since they act on the stage that close then shuts.
		return () => {
			stopGestures();
			close();
		};
	}, [stage]);
	// biome-ignore lint/correctness/useExhaustiveDependencies: new blocks need a place
	useLayoutEffect(() => stage.place(), [stage, videoClips]);
	return (
		<div ref={view} className={styles.timeline} data-timeline>
			<div ref={stage.addLayer} className={styles.layer}>
				<div className={styles.mainTrack}>
					{videoClips.map((clip) => (
						<ClipBlock
							key={clip.clipId}
							clip={clip}
							stage={stage}
							isSelected={clip.clipId === selectedId}
						/>
					))}
				</div>
			</div>
			<div className={styles.playhead} />
		</div>
	);
});

interface ClipBlockProps {
	clip: TimelineItem;
	stage: TimelineStage;
	isSelected: boolean;
}

const ClipBlock = memo(function ClipBlock({
	clip,
	stage,
	isSelected,
}: ClipBlockProps) {
	const block = useRef<HTMLButtonElement>(null);
	// React runs a child's layout effects before its parent's, so on mount the blocks are
	// registered before the stage opens and places them.
	useLayoutEffect(
		() => stage.addBlock(clip.clipId, block.current as HTMLButtonElement),
		[stage, clip.clipId],
	);
	return (
		<button
			ref={block}
			type="button"
			className={styles.clip}
			aria-pressed={isSelected}
			onClick={() =>
				stage.session.selectTimelineItem(isSelected ? undefined : clip.clipId)
			}
		>
			{clip.label}
		</button>
	);
});
