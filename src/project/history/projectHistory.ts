import type { ProjectDocument } from "../projectDocument.ts";
import { projectDocumentEquals } from "../projectEquality.ts";

/** The undo steps of a project; the one at `historyIndex` is what the user sees. */
export interface ProjectHistory {
	/** Grows with every change: of two states of a history, the higher one is the newer. */
	readonly version: number;
	readonly createdAt: Date;
	readonly updatedAt: Date;
	readonly snapshots: readonly ProjectDocument[];
	/** -1: no current snapshot. */
	readonly historyIndex: number;
}

/** Something that happens to a history, complete enough to make it happen again. */
export type HistoryChange =
	| { step: ProjectDocument }
	| { move: 1 | -1 }
	/** No undo takes this back, so it holds in all steps. */
	| { isMuted: boolean };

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

/** The history's next version; the history itself when the change makes no difference. */
export function changeHistory(
	history: ProjectHistory,
	change: HistoryChange,
): ProjectHistory {
	const changed =
		"step" in change
			? pushSnapshot(history, change.step)
			: "move" in change
				? stepHistory(history, change.move)
				: muteAllSteps(history, change.isMuted);
	if (changed === history) return history;
	return { ...changed, version: history.version + 1 };
}

function muteAllSteps(
	history: ProjectHistory,
	isMuted: boolean,
): ProjectHistory {
	if (currentSnapshot(history)?.isMuted === isMuted) return history;
	const snapshots = history.snapshots.map((step) => ({ ...step, isMuted }));
	return { ...history, snapshots };
}
