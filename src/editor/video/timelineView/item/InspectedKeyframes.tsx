import { findItem } from "../../../../project/projectDocument.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { visibleKeyframeTimes } from "../../timeline/keyframes/visibleKeyframes.ts";
import type { TimelineStage } from "../stage/timelineStage.ts";
import { KeyframeMarks } from "./KeyframeMarks.tsx";

interface InspectedKeyframesProps {
	clipId: string;
	stage: TimelineStage;
}

/** The keyframes of an item that is not selected, while the user wants to see all. */
export function InspectedKeyframes({ clipId, stage }: InspectedKeyframesProps) {
	const { inspectsKeyframes, project, focusedGroup } = stage.session;
	if (!useValue(inspectsKeyframes)) return null;
	// Its block may have moved without being drawn again.
	const found = findItem(project.value, clipId);
	if (!found) return null;
	const { item, track } = found;
	const times = focusedGroup.value
		? item.keyframeTimes
		: visibleKeyframeTimes(item, project.value[track]);
	return <KeyframeMarks item={item} stage={stage} times={times} />;
}
