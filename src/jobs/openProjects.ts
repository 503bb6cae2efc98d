import { ValueNotifier } from "../platform/notifier.ts";
import type { AppJob } from "./appJob.ts";

/**
 * Puts a job's result in place in its project. Gives the path at which it can be seen from
 * now on; nothing where there is nothing to tell.
 */
export type PlaceResult = (job: AppJob) => Promise<string | undefined>;

/** The projects that editors of this tab have open, with what takes results there. */
export const openProjects = new ValueNotifier<ReadonlyMap<string, PlaceResult>>(
	new Map(),
);

/** Only its editor may change an open project: it takes the results itself. Returns what ends that. */
export function takeResults(
	projectFolder: string,
	place: PlaceResult,
): () => void {
	openProjects.value = new Map(openProjects.value).set(projectFolder, place);
	return () => {
		const others = new Map(openProjects.value);
		if (others.get(projectFolder) === place) others.delete(projectFolder);
		openProjects.value = others;
	};
}
