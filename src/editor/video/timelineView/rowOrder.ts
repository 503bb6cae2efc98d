import type { ProjectState } from "../../../project/projectDocument.ts";
import {
	isLinkedGroup,
	type TrackGroup,
	trackGroups,
} from "../timeline/tracks/trackGroups.ts";

/**
 * The rows where not all of them are in sight: those that only invite to add something come
 * last. Those that follow their clips stay together.
 */
export function filledFirst(
	groups: readonly TrackGroup[],
	project: ProjectState,
): readonly TrackGroup[] {
	const isFilled = (group: TrackGroup) =>
		project[trackGroups[group]].length > 0;
	const sorted = (groups: readonly TrackGroup[]) => [
		...groups.filter(isFilled),
		...groups.filter((group) => !isFilled(group)),
	];
	const linked = sorted(groups.filter(isLinkedGroup));
	const others = sorted(groups.filter((group) => !isLinkedGroup(group)));
	if (!linked.some(isFilled)) return [...others, ...linked];
	const filled = others.filter(isFilled);
	return [...filled, ...linked, ...others.slice(filled.length)];
}
