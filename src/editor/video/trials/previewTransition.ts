import type { ClipTransition } from "../../../project/timelineItem.ts";
import { itemEndSec } from "../../../project/timelineItem.ts";
import type { OpenProject } from "../film/openProject.ts";
import { setTransition } from "../timeline/edits/setTransition.ts";

/** A tap must show something at once, so little is played of what comes before … */
const beforeSec = 0.8;
/** … and enough of the next clip to see where the film has arrived. */
const afterSec = 4;

/**
 * Tries out another way from a clip into the next one, and plays it from a little
 * before to a little after.
 */
export async function previewTransition(
	session: OpenProject,
	clipId: string,
	transition: ClipTransition | undefined,
): Promise<void> {
	await session.playback.stopPreviewPlayback();
	session.tryOut((project) => setTransition(project, clipId, transition));
	await session.sync.scheduleTimelineSync();
	const { videoClips } = session.project.value;
	const index = videoClips.findIndex((clip) => clip.clipId === clipId);
	const [clip, next] = videoClips.slice(index, index + 2);
	if (!transition || index < 0 || !clip || !next) return;
	const from = Math.max(clip.startSec, next.startSec - beforeSec);
	const to = Math.min(itemEndSec(next), next.startSec + afterSec);
	await session.playback.playPreviewRange(from, to - from);
}
