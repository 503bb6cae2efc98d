import { localBase } from "../../../platform/files/localFiles.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import {
	itemEndSec,
	newTimelineItem,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import type { OpenProject } from "../film/openProject.ts";
import { firstFreeTrackRow } from "../timeline/tracks/lanes.ts";
import { overlayStartSec } from "../timeline/tracks/overlayStart.ts";
import type { TimelineView } from "../timeline/tracks/snapping.ts";
import { timelineTotalDuration } from "../timeline/tracks/timelineLength.ts";

/** How the labels of takes begin. */
export const takeLabel = "voice_over_";

interface NewSound {
	clipId: string;
	path: string;
	label: string;
	/** As it was when the sound was asked for, where it took a while to come. */
	askedIn?: TimelineView;
}

/**
 * A sound from the playhead on. One that is longer than the rest of the film ends with
 * it, or the film would go on without a picture; pulling its edge gives the rest back.
 */
export async function soundAtPlayhead(
	{ engine, view, project }: OpenProject,
	{ clipId, path, label, askedIn = view }: NewSound,
): Promise<TimelineItem> {
	const { duration } = await engine.compositorProbe(localBase + path);
	const startSec = overlayStartSec(askedIn, project.value, duration);
	const restSec = timelineTotalDuration(project.value) - startSec;
	return newTimelineItem({
		clipId,
		label,
		startSec,
		fps: 0,
		durationSec: Math.min(duration, restSec),
		contentDurationSec: duration,
		audioFilePath: path,
	});
}

/** The project with one more sound, in the first lane where it fits. */
export function withSound(
	project: ProjectState,
	sound: TimelineItem,
): ProjectState {
	const { audioClips } = project;
	const { startSec } = sound;
	const rowIndex = firstFreeTrackRow(audioClips, startSec, itemEndSec(sound));
	return { ...project, audioClips: [...audioClips, { ...sound, rowIndex }] };
}
