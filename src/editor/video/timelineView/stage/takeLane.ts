import type { EditorSession } from "../../session/editorSession.ts";
import { firstFreeTrackRow } from "../../timeline/tracks/lanes.ts";

const shortestSec = 0.1;

/** The lane that a voice takes which is being recorded, as long as it is by now. */
export function takeLane({
	voiceOver,
	playback,
	project,
}: EditorSession): number | undefined {
	const startSec = voiceOver.take.value?.startSec;
	if (startSec === undefined) return undefined;
	return firstFreeTrackRow(
		project.value.audioClips,
		startSec,
		Math.max(playback.playhead.value, startSec + shortestSec),
	);
}
