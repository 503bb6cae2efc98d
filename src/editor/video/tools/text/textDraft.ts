import type { DBSchema } from "idb";
import { logError, logWarning } from "../../../../platform/log/appLog.ts";
import { areCaptions } from "../../../../project/captions.ts";
import { NoteDatabase } from "../../../../project/history/noteDatabase.ts";
import { changeItem, findItem } from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import type { EditorSession } from "../../session/editorSession.ts";

interface Tables extends DBSchema {
	/** By their projects' folders, as JSON. */
	drafts: { key: string; value: string };
}

const notes = new NoteDatabase<Tables>("klipora-text-drafts", [
	(created) => void created.createObjectStore("drafts"),
]);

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
		void store(projectFolder, hasWords ? item : undefined);
	};
	const timer = setInterval(note, betweenNotesMs);
	document.addEventListener("visibilitychange", note);
	return () => {
		clearInterval(timer);
		document.removeEventListener("visibilitychange", note);
		void store(projectFolder, undefined);
	};
}

async function store(
	projectFolder: string,
	text: TimelineItem | undefined,
): Promise<void> {
	try {
		// Waiting for nothing, so that it is on its way even when the page ends now.
		const transaction = (notes.opened ?? (await notes.open())).transaction(
			"drafts",
			"readwrite",
			{ durability: "relaxed" },
		);
		const change = text
			? transaction.store.put(JSON.stringify(text), projectFolder)
			: transaction.store.delete(projectFolder);
		transaction.commit();
		await Promise.all([change, transaction.done]);
	} catch (error) {
		logWarning("A text that is being written is not noted", error);
	}
}

/** Puts a text whose page was closed onto the film, as a step that can be undone. */
export async function restoreDraft(session: EditorSession): Promise<void> {
	const { projectFolder } = session;
	try {
		const noted = await (await notes.open()).get("drafts", projectFolder);
		if (!noted) return;
		await store(projectFolder, undefined);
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
