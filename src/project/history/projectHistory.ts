import type { ProjectDocument, ProjectState } from "../projectDocument.ts";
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

/**
 * Adds a step for what was made beside the editing, after the one at `index`. Whatever the
 * user did or took back since stays, and changes in the same way. A step that only a redo
 * leads to changes itself.
 */
export function insertSnapshot(
	history: ProjectHistory,
	index: number,
	document: ProjectDocument,
	change: (step: ProjectState) => ProjectState,
): ProjectHistory {
	const { snapshots, historyIndex } = history;
	const isAhead = index > historyIndex;
	const later = snapshots.slice(index + 1).map((step) => {
		const changed = change(step);
		return changed === step ? step : { ...step, ...changed };
	});
	const steps = [
		...snapshots.slice(0, isAhead ? index : index + 1),
		document,
		...later,
	];
	const dropped = Math.max(0, steps.length - keptSnapshots);
	return {
		...history,
		version: history.version + 1,
		snapshots: steps.slice(dropped),
		historyIndex: historyIndex + (isAhead ? 0 : 1) - dropped,
	};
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
