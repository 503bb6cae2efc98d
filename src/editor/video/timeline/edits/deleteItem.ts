import {
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import { followMainTrack } from "../goesAlong/followMainTrack.ts";
import { compactOverlayLanes } from "../tracks/lanes.ts";
import { withMainTrack } from "../tracks/mainTrack.ts";

/** The project without an item. The last clip of the main track can't be deleted. */
export function deleteItem(
	project: ProjectState,
	clipId: string,
): ProjectState {
	const found = findItem(project, clipId);
	if (!found) return project;
	const { track, index } = found;
	const rest = project[track].toSpliced(index, 1);
	if (track !== "videoClips")
		return { ...project, [track]: compactOverlayLanes(rest) };
	if (!rest.length) return project;
	return followMainTrack(project, withMainTrack(project, rest), clipId);
}
