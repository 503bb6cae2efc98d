import type { ProjectDocument } from "../projectDocument.ts";
import { projectDocumentEquals } from "../projectEquality.ts";

/** The undo steps of a project; the one at `historyIndex` is what the user sees. */
export interface ProjectHistory {
	readonly version: number;
	readonly createdAt: Date;
	readonly updatedAt: Date;
	readonly snapshots: readonly ProjectDocument[];
	/** -1: no current snapshot. */
	readonly historyIndex: number;
}

const keptSnapshots = 50;

export function emptyProjectHistory(): ProjectHistory {
	const now = new Date();
	return {
		version: 1,
		createdAt: now,
		updatedAt: now,
		snapshots: [],
		historyIndex: -1,
	};
}

export function currentSnapshot(
	history: ProjectHistory,
): ProjectDocument | undefined {
	return history.snapshots[history.historyIndex];
}

/** Adds a step after the current one; the history itself when the edit changed nothing. */
export function pushSnapshot(
	history: ProjectHistory,
	document: ProjectDocument,
): ProjectHistory {
	const current = currentSnapshot(history);
	if (current && projectDocumentEquals(current, document)) return history;
	const snapshots = [
		...history.snapshots.slice(0, history.historyIndex + 1),
		document,
	].slice(-keptSnapshots);
	return { ...history, snapshots, historyIndex: snapshots.length - 1 };
}

export function canStep(history: ProjectHistory, steps: 1 | -1): boolean {
	const index = history.historyIndex + steps;
	return index >= 0 && index < history.snapshots.length;
}

/** One step back or forward; the history itself at its end. */
export function stepHistory(
	history: ProjectHistory,
	steps: 1 | -1,
): ProjectHistory {
	if (!canStep(history, steps)) return history;
	return {
		...history,
		historyIndex: history.historyIndex + steps,
		updatedAt: new Date(),
	};
}
