import {
	changeItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import type { ClipTransition } from "../../../../project/timelineItem.ts";
import { followMainTrack } from "../goesAlong/followMainTrack.ts";
import { withMainTrack } from "../tracks/mainTrack.ts";

/** Sets or removes the transition from a clip into the next one. */
export function setTransition(
	project: ProjectState,
	clipId: string,
	transition: ClipTransition | undefined,
): ProjectState {
	const { videoClips } = changeItem(project, clipId, (clip) => ({
		...clip,
		transition,
	}));
	return followMainTrack(project, withMainTrack(project, videoClips), clipId);
}
