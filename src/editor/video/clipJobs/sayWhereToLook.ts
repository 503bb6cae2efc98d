import { findItem } from "../../../project/projectDocument.ts";
import { formatMinutesSeconds } from "../../../ui/formatMinutesSeconds.ts";
import { showMessageDialog } from "../../../ui/overlay/questions.tsx";
import type { EditorSession } from "../session/editorSession.ts";
import { playedSecAt } from "../timeline/times/filmPart.ts";

/** Tells the user where in the film a tool's work on a clip has to be looked at. */
export async function sayWhereToLook(
	session: EditorSession,
	clipId: string,
	sourceSec: number,
	title: string,
	message: (when: { time: string }) => string,
): Promise<void> {
	const clip = findItem(session.project.value, clipId)?.item;
	if (!clip) return;
	const sec = clip.startSec + playedSecAt(clip, sourceSec);
	const time = formatMinutesSeconds(sec);
	await showMessageDialog({ title, message: message({ time }) });
}
