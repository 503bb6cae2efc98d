import { localBase } from "../../../platform/files/localFiles.ts";
import {
	changeItem,
	findItem,
	type Tracks,
} from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import type { OpenProject } from "../film/openProject.ts";
import { atSameMoments } from "../timeline/goesAlong/fixedToMedia.ts";
import { setClipDuration } from "../timeline/times/clipDuration.ts";
import { withoutOverlaps } from "../timeline/tracks/lanes.ts";
import { mainTrackEnd } from "../timeline/tracks/mainTrack.ts";
import type { TimelineView } from "../timeline/tracks/snapping.ts";
import { soundAtPlayhead, withSound } from "./soundItem.ts";

/** Lays a stored sound under the film from the playhead on; gives its id. */
export async function addSound(
	session: OpenProject,
	path: string,
	label: string,
	askedIn?: TimelineView,
): Promise<string> {
	const clipId = session.takeId("audio");
	const asked = { clipId, path, label, askedIn };
	const sound = await soundAtPlayhead(session, asked);
	await session.edit(undefined, (project) => withSound(project, sound));
	return clipId;
}

/** Another sound takes the place of one, which loses its voice effect with its source. */
export async function replaceSound(
	session: OpenProject,
	clipId: string,
	path: string,
	label: string,
): Promise<void> {
	const { duration } = await session.engine.compositorProbe(localBase + path);
	const isThere = findItem(session.project.value, clipId);
	if (!isThere) {
		await addSound(session, path, label);
		return;
	}
	await session.edit(`replace ${clipId}`, (project) => {
		const replaced = changeItem(project, clipId, (sound) => {
			const longest = longestInPlaceOf(sound, project);
			const fitted = setClipDuration(sound, Math.min(duration, longest));
			return {
				...atSameMoments(sound, fitted),
				label,
				contentDurationSec: duration,
				trimStartSec: 0,
				audioFilePath: path,
				audioFilter: undefined,
				peakAmplitude: undefined,
			};
		});
		const { audioClips } = project;
		return {
			...replaced,
			audioClips: withoutOverlaps(audioClips, replaced.audioClips),
		};
	});
}

/** A sound that was cut stays as long as it is; a whole one may play on to the film's end. */
function longestInPlaceOf(sound: TimelineItem, tracks: Tracks): number {
	const { trimStartSec, durationSec, contentDurationSec, startSec } = sound;
	const isWhole = trimStartSec + contentDurationSec - durationSec < 0.05;
	return isWhole
		? Math.max(durationSec, mainTrackEnd(tracks) - startSec)
		: durationSec;
}
