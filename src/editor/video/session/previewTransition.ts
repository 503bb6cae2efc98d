import type { ClipTransition } from "../../../project/timelineItem.ts";
import { itemEndSec } from "../../../project/timelineItem.ts";
import { setTransition } from "../timeline/setTransition.ts";
import type { OpenProject } from "./openProject.ts";

/** What is played of both clips around the transition. */
const aroundSec = 4;

/**
 * Passes from a clip into the next one in another way, and plays it from a little
 * before to a little after. Nothing is committed.
 */
export async function previewTransition(
	session: OpenProject,
	clipId: string,
	transition: ClipTransition | undefined,
): Promise<void> {
	await session.playback.stopPreviewPlayback();
	// One trial after another starts from what is committed, so that nothing adds up.
	session.revert();
	session.change((project) => setTransition(project, clipId, transition));
	await session.sync.scheduleTimelineSync();
	const { videoClips } = session.project.value;
	const index = videoClips.findIndex((clip) => clip.clipId === clipId);
	const [clip, next] = videoClips.slice(index, index + 2);
	if (!transition || index < 0 || !clip || !next) return;
	const from = Math.max(clip.startSec, itemEndSec(clip) - aroundSec);
	const to = Math.min(itemEndSec(next), next.startSec + aroundSec);
	await session.playback.playPreviewRange(from, to - from);
}
