import { logError } from "../../../../platform/log/appLog.ts";
import { areCaptions } from "../../../../project/captions.ts";
import {
	noteText,
	readNotedText,
} from "../../../../project/history/notedText.ts";
import { changeItem, findItem } from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import type { EditorSession } from "../../session/editorSession.ts";

/** A phone may lose its power in the middle of a film's captions. */
const betweenNotesMs = 1000;

/**
 * Notes a text that is being written, for the case that the page or the whole browser ends
 * meanwhile. Returns what ends that and forgets the note.
 */
export function keepDraft(
	session: EditorSession,
	text: () => TimelineItem | undefined,
): () => void {
	const { projectFolder } = session;
	let noted = text();
	const note = () => {
		const item = text();
		if (item === noted) return;
		noted = item;
		const hasWords = item?.customText?.trim() || (item && areCaptions(item));
		void noteText(projectFolder, hasWords ? item : undefined);
	};
	const timer = setInterval(note, betweenNotesMs);
	document.addEventListener("visibilitychange", note);
	return () => {
		clearInterval(timer);
		document.removeEventListener("visibilitychange", note);
		void noteText(projectFolder, undefined);
	};
}

/** Puts a text whose page was closed onto the film, as a step that can be undone. */
export async function restoreDraft(session: EditorSession): Promise<void> {
	const { projectFolder } = session;
	try {
		const text = await readNotedText(projectFolder);
		if (!text) return;
		await noteText(projectFolder, undefined);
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
