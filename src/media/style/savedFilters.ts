import {
	readAppFileString,
	updateAppFile,
} from "../../backend/storage/storageFiles.ts";
import { listIn } from "../../platform/files/readStored.ts";
import { logInfo, logWarning } from "../../platform/log/appLog.ts";
import { ValueNotifier } from "../../platform/notifier.ts";

/** What somebody has asked a model for, kept as a style of their own. */
export interface SavedFilter {
	id: string;
	name: string;
	prompt: string;
	createdAt: Date;
}

const path = "profiles/your_filters.json";
const longestName = 30;

/** As they were read or written last. */
export const savedFilters = new ValueNotifier<readonly SavedFilter[]>([]);

/** Reads them anew each time: somebody else may be signed in by now, or have used another phone. */
export async function loadSavedFilters(): Promise<readonly SavedFilter[]> {
	savedFilters.value = await read();
	return savedFilters.value;
}

async function read(): Promise<readonly SavedFilter[]> {
	try {
		const filters = entriesOf(await readAppFileString(path)).flatMap(readable);
		// Two phones may have kept the same wish.
		return [
			...new Map(filters.map((filter) => [filter.prompt, filter])).values(),
		];
	} catch (error) {
		logInfo(`SavedFiltersStore: starting with empty list (${error})`);
		return [];
	}
}

function entriesOf(text: string): unknown[] {
	const entries = listIn(text);
	if (!entries) throw new Error("The saved filters are no list");
	return entries;
}

function readable(stored: unknown): SavedFilter | [] {
	try {
		return filterOf(stored);
	} catch (error) {
		logWarning("A saved filter is left out", error);
		return [];
	}
}

function filterOf(stored: unknown): SavedFilter {
	const { id, name, prompt, createdAt } = stored as Record<string, unknown>;
	const time = new Date(String(createdAt));
	const texts = [id, name, prompt];
	if (!texts.every((text) => typeof text === "string") || !time.getTime())
		throw new Error("A saved filter is damaged");
	const [itsId, itsName, itsPrompt] = texts as [string, string, string];
	return { id: itsId, name: itsName, prompt: itsPrompt, createdAt: time };
}

/**
 * Keeps the wish of somebody who has asked a model for it: that is under way, and paid, whether
 * or not this works.
 */
export async function keepWish(prompt: string): Promise<void> {
	await saveFilterFromPrompt(prompt).catch((error) =>
		logWarning("A wish is not kept", error),
	);
}

/** Keeps a prompt, once. What is in the list and can't be read stays there. */
export async function saveFilterFromPrompt(text: string): Promise<void> {
	const prompt = text.trim();
	if (!prompt) return;
	const filters = await loadSavedFilters();
	if (filters.some((filter) => filter.prompt === prompt)) return;
	const letters = [...prompt];
	const isLong = letters.length > longestName;
	const random = Math.floor(Math.random() * 16777215);
	const filter: SavedFilter = {
		id: `${Date.now()}_${random}`,
		name: isLong ? `${letters.slice(0, longestName).join("")}…` : prompt,
		prompt,
		createdAt: new Date(),
	};
	await updateAppFile(path, async (file) =>
		JSON.stringify([...(file ? entriesOf(await file.text()) : []), filter]),
	);
	await loadSavedFilters();
}
