import type { DBSchema } from "idb";
import { logError } from "../../platform/log/appLog.ts";
import {
	projectDocumentFromJson,
	projectDocumentToJson,
} from "../projectDocumentJson.ts";
import { asMap } from "../storedFields.ts";
import { NoteDatabase } from "./noteDatabase.ts";
import type { HistoryChange } from "./projectHistory.ts";

/*
 * A history's file is written when the user pauses. Until it holds a change, that change
 * is noted here: within milliseconds it lies where neither a closed page nor a killed
 * browser takes it away. Each carries the version that it made of the history, so whoever
 * reads knows what the file already has.
 */
interface Tables extends DBSchema {
	changes: { key: [folder: string, version: number]; value: NotedChange };
}

type NotedChange = {
	folder: string;
	version: number;
} /** Its JSON; bytes of it are what earlier versions of the app noted. */ & (
	| { step: string | Uint8Array }
	| Exclude<HistoryChange, { step: unknown }>
);

const notes = new NoteDatabase<Tables>("klipora-edits", [
	(created) => {
		const keyPath = ["folder", "version"];
		created.createObjectStore("changes", { keyPath });
	},
]);

/** Changes above `version`, oldest first. From then on, notes are taken at once. */
export async function readNotedChanges(
	folder: string,
	version: number,
): Promise<{ version: number; change: HistoryChange }[]> {
	const noted = await (await notes.open()).getAll(
		"changes",
		IDBKeyRange.bound([folder, version + 1], [folder, Number.MAX_VALUE]),
	);
	return noted.flatMap(({ folder: _, version, ...change }) => {
		try {
			return { version, change: decoded(change) };
		} catch (error) {
			logError("A noted edit can't be read", error);
			return [];
		}
	});
}

function decoded(
	change: Omit<NotedChange, "folder" | "version">,
): HistoryChange {
	if (!("step" in change)) return change as HistoryChange;
	const step = change.step as string | Uint8Array;
	const text = typeof step === "string" ? step : new TextDecoder().decode(step);
	return { step: projectDocumentFromJson(asMap(JSON.parse(text))) };
}

/** Resolves when the change would survive the end of the browser. */
export async function noteChange(
	folder: string,
	version: number,
	change: HistoryChange,
): Promise<void> {
	// Without the spaces that the file has: this is done between two frames.
	const noted =
		"step" in change
			? { step: JSON.stringify(projectDocumentToJson(change.step)) }
			: change;
	// Waiting for nothing, so that it is on its way even when the page ends now.
	const transaction = (notes.opened ?? (await notes.open())).transaction(
		"changes",
		"readwrite",
		{ durability: "relaxed" },
	);
	const put = transaction.store.put({ folder, version, ...noted });
	transaction.commit();
	await Promise.all([put, transaction.done]);
}

/** Whether the browser ended before the history's file held the last edits. */
export async function hasNotedChanges(folder: string): Promise<boolean> {
	const all = IDBKeyRange.bound([folder, 0], [folder, Number.MAX_VALUE]);
	return (await (await notes.open()).count("changes", all)) > 0;
}

/** For changes that the history's file holds by now, or for a project that is gone. */
export async function forgetNotedChanges(
	folder: string,
	version = Number.MAX_VALUE,
): Promise<void> {
	const upTo = IDBKeyRange.bound([folder, 0], [folder, version]);
	await (await notes.open()).delete("changes", upTo);
}
