import { logError } from "../../../../platform/log/appLog.ts";
import { areCaptions } from "../../../../project/captions.ts";
import { changeItem, findItem } from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import type { EditorSession } from "../../session/editorSession.ts";

const keyOf = ({ projectFolder }: EditorSession) =>
	`text draft ${projectFolder}`;

/**
 * Notes a text that is being written whenever the user turns away, for the case that the
 * page is closed meanwhile. Returns what ends that and forgets the note.
 */
export function keepDraft(
	session: EditorSession,
	text: () => TimelineItem | undefined,
): () => void {
	const key = keyOf(session);
	const note = () => {
		const item = text();
		const hasWords = item?.customText?.trim() || (item && areCaptions(item));
		if (document.hidden && hasWords)
			localStorage.setItem(key, JSON.stringify(item));
		else localStorage.removeItem(key);
	};
	document.addEventListener("visibilitychange", note);
	return () => {
		document.removeEventListener("visibilitychange", note);
		localStorage.removeItem(key);
	};
}

/** Puts a text whose page was closed onto the film, as a step that can be undone. */
export async function restoreDraft(session: EditorSession): Promise<void> {
	const key = keyOf(session);
	const noted = localStorage.getItem(key);
	if (!noted) return;
	localStorage.removeItem(key);
	try {
		const text = JSON.parse(noted) as TimelineItem;
		const isKnown = findItem(session.project.value, text.clipId) !== undefined;
		const clipId = isKnown ? text.clipId : session.takeId("overlay");
		await session.edit(`text overlay ${clipId}`, (project) =>
			isKnown
				? changeItem(project, clipId, () => text)
				: {
						...project,
						textClips: [
							...project.textClips,
							{ ...text, clipId, overlayId: clipId },
						],
					},
		);
	} catch (error) {
		logError("A text that was being written is lost", error);
	}
}
