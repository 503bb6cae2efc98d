import type {
	ProjectState,
	TrackName,
} from "../../../../project/projectDocument.ts";

/** The rows below the main track, from top to bottom, and the items that each shows. */
export const trackGroups = {
	videoOverlay: "videoOverlayClips",
	audio: "audioClips",
	text: "textClips",
	effects: "effectClips",
	filters: "filterClips",
} as const satisfies Record<string, TrackName>;

export type TrackGroup = keyof typeof trackGroups;

export const trackGroupNames = Object.keys(trackGroups) as TrackGroup[];

export const laneHeight = 36;
const groupGap = 5;
/** Ruler, gap and main track. */
export const mainTrackBottom = 82;

/** More lanes than this scroll. */
const mostLanesInView = 3;

interface TrackGroupView {
	/** The group that is unfolded into its lanes; the others make room for it. */
	focusedGroup?: TrackGroup;
	selectedId?: string;
	/** Where a voice that is being recorded grows. */
	takeLane?: number;
}

/** Whether a group follows its clips while they are linked. */
export const isLinkedGroup = (group: TrackGroup) =>
	group !== "videoOverlay" && group !== "audio";

/**
 * A selected clip of the main track hides all but the overlays. Those alone have no row while
 * there are none: the others invite to add something.
 */
export function isTrackGroupShown(
	project: ProjectState,
	group: TrackGroup,
	{ focusedGroup, selectedId }: TrackGroupView,
): boolean {
	if (focusedGroup) return group === focusedGroup;
	if (group === "videoOverlay") return project.videoOverlayClips.length > 0;
	return !project.videoClips.some(({ clipId }) => clipId === selectedId);
}

export function trackGroupLaneCount(
	project: ProjectState,
	group: TrackGroup,
	{ focusedGroup, takeLane = 0 }: TrackGroupView,
): number {
	if (group !== focusedGroup) return 1;
	const lanes = project[trackGroups[group]].map(({ rowIndex }) => rowIndex);
	return 1 + Math.max(group === "audio" ? takeLane : 0, ...lanes);
}

/** How high the timeline is down to the last of these rows that holds something. */
export function heightInUse(
	project: ProjectState,
	groups: readonly TrackGroup[],
	view: TrackGroupView,
): number {
	const last = groups.findLastIndex(
		(group) =>
			group === view.focusedGroup || project[trackGroups[group]].length > 0,
	);
	return heightOf(project, groups.slice(0, last + 1), view);
}

const heightOf = (
	project: ProjectState,
	groups: readonly TrackGroup[],
	view: TrackGroupView,
) =>
	groups
		.map((group) => trackGroupLaneCount(project, group, view))
		.map((lanes) => Math.min(lanes, mostLanesInView) * laneHeight + groupGap)
		.reduce((sum, height) => sum + height, mainTrackBottom + groupGap);

/**
 * How high the timeline is with all of its rows, and with those that hold something. Selecting
 * a clip hides rows but moves nothing, so that the picture above keeps its size.
 */
export function trackHeights(
	project: ProjectState,
	{ focusedGroup, takeLane }: TrackGroupView,
): { all: number; filled: number } {
	const heightWith = (
		view: TrackGroupView,
		isCounted: (group: TrackGroup) => boolean = () => true,
	) =>
		heightOf(
			project,
			trackGroupNames
				.filter((group) => isTrackGroupShown(project, group, view))
				.filter(isCounted),
			view,
		);
	const focused = heightWith({ focusedGroup, takeLane });
	const isFilled = (group: TrackGroup) =>
		project[trackGroups[group]].length > 0;
	return {
		all: Math.max(heightWith({}), focused),
		filled: Math.max(heightWith({}, isFilled), focusedGroup ? focused : 0),
	};
}
