import { useLayoutEffect, useRef } from "react";
import { findItem, type TrackName } from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { useValue } from "../../../ui/useNotifier.ts";
import { useSpokenName } from "../timelineView/item/useItemName.ts";
import styles from "./OverlayTargets.module.css";
import { placeByKey, placingKeys } from "./placeByKey.ts";
import type { PreviewStage } from "./previewStage.ts";

/** Makes every overlay that is to be seen something to tap. */
export function OverlayTargets({ stage }: { stage: PreviewStage }) {
	return useValue(stage.targets).map(({ id, clipId }) => {
		const found = findItem(stage.session.project.value, clipId);
		return (
			found && (
				<Target
					key={id}
					stage={stage}
					id={id}
					item={found.item}
					track={found.track}
				/>
			)
		);
	});
}

interface TargetProps {
	stage: PreviewStage;
	id: string;
	item: TimelineItem;
	track: TrackName;
}

function Target({ stage, id, item, track }: TargetProps) {
	const button = useRef<HTMLButtonElement>(null);
	useLayoutEffect(
		() => stage.addTarget(id, button.current as HTMLButtonElement),
		[stage, id],
	);
	return (
		<button
			ref={button}
			type="button"
			className={styles.target}
			aria-label={useSpokenName(item, track)}
			data-overlay={item.clipId}
			aria-keyshortcuts={placingKeys}
			onKeyDown={(event) => placeByKey(stage, item, event)}
		/>
	);
}
