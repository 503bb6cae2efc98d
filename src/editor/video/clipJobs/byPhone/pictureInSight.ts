import { logError } from "../../../../platform/log/appLog.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { pictureStanding } from "../../../../ui/standing.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { standingOf } from "../../timeline/canvas/clipStanding.ts";
import { videoClipAtTime } from "../../timeline/tracks/mainTrack.ts";
import { clipPictureAt } from "./changePictures.ts";

/** For tiles. */
const fewPixels = 320 * 180;

/** What the film shows at the playhead, small and without any looks. */
export async function smallPictureInSight(
	session: EditorSession,
): Promise<ImageBitmap | undefined> {
	const timeSec = session.playback.playhead.value;
	const clip = videoClipAtTime(session.project.value.videoClips, timeSec);
	if (!clip) return undefined;
	const picture = await pictureInSight(session, clip, fewPixels);
	return pictureStanding(picture, standingOf(clip));
}

/** A clip's whole picture at the playhead, or the one next to it. */
export function pictureInSight(
	session: EditorSession,
	clip: TimelineItem,
	mostPixels?: number,
): Promise<ImageBitmap> {
	const playedSec = session.playback.playhead.value - clip.startSec;
	return clipPictureAt(
		session,
		clip,
		Math.min(Math.max(0, playedSec), clip.durationSec),
		mostPixels,
	);
}

/**
 * Shows a clip's picture at the playhead, and another one whenever the playhead has moved; what
 * it passes in the meantime is left out. Gives back what ends this.
 */
export function followPictureInSight(
	session: EditorSession,
	clip: TimelineItem,
	/** Owns the picture. */
	show: (picture: ImageBitmap, isWanted: () => boolean) => unknown,
): () => void {
	const { playhead } = session.playback;
	let hasEnded = false;
	let isBusy = false;
	let shownSec: number | undefined;
	const follow = async () => {
		if (isBusy || hasEnded || playhead.value === shownSec) return;
		isBusy = true;
		shownSec = playhead.value;
		try {
			await show(await pictureInSight(session, clip), () => !hasEnded);
		} catch (error) {
			if (!hasEnded) logError("A clip's picture can't be shown", error);
		} finally {
			isBusy = false;
		}
		void follow();
	};
	void follow();
	const stop = playhead.listen(() => void follow());
	return () => {
		hasEnded = true;
		stop();
	};
}
