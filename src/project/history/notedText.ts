import type { DBSchema } from "idb";
import { logWarning } from "../../platform/log/appLog.ts";
import type { TimelineItem } from "../timelineItem.ts";
import { NoteDatabase } from "./noteDatabase.ts";

interface Tables extends DBSchema {
	/** By their projects' folders, as JSON. */
	drafts: { key: string; value: string };
}

const notes = new NoteDatabase<Tables>("klipora-text-drafts", [
	(created) => void created.createObjectStore("drafts"),
]);

/** Notes the text that is being written in a film, or that there is none any more. */
export async function noteText(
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

export async function readNotedText(
	projectFolder: string,
): Promise<TimelineItem | undefined> {
	const noted = await (await notes.open()).get("drafts", projectFolder);
	return noted && JSON.parse(noted);
}
