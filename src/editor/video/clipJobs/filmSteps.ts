import type { ProjectHistory } from "../../../project/history/projectHistory.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import type { IdSeries } from "../../../project/projectIds.ts";
import type { MediaProbe } from "../media/clipMedia.ts";

/** A film with all of its steps, open or not, for what was made beside the editing. */
export interface FilmSteps {
	readonly projectFolder: string;
	readonly engine: MediaProbe;
	readonly steps: ProjectHistory;
	/** An id that was never used. */
	takeId(series: IdSeries): string;
	/** A number for new media of a clip. */
	takeVersion(clipId: string): number;
	/**
	 * Adds a step after the one at `index`; those after it change in the same way. Resolves
	 * when that is stored.
	 */
	insertStep(
		index: number,
		label: string,
		change: (project: ProjectState) => ProjectState,
	): Promise<void>;
	/** Fails when the last steps can't be stored. */
	whenStored(): Promise<void>;
}

/** The last step up to the shown one that is meant, else the first one after it; -1 without any. */
export function nearestStep(
	{ snapshots, historyIndex }: ProjectHistory,
	isMeant: (step: ProjectState) => boolean,
): number {
	const last = snapshots.slice(0, historyIndex + 1).findLastIndex(isMeant);
	return last < 0 ? snapshots.findIndex(isMeant) : last;
}
