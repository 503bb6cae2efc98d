import type {
	ProjectState,
	TrackName,
} from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";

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
}

/** A selected clip of the main track hides all but the overlays. */
export function isTrackGroupShown(
	project: ProjectState,
	group: TrackGroup,
	{ focusedGroup, selectedId }: TrackGroupView,
): boolean {
	if (!project[trackGroups[group]].length) return false;
	if (focusedGroup) return group === focusedGroup;
	const isMainClip = ({ clipId }: TimelineItem) => clipId === selectedId;
	return group === "videoOverlay" || !project.videoClips.some(isMainClip);
}

export function trackGroupLaneCount(
	project: ProjectState,
	group: TrackGroup,
	{ focusedGroup }: TrackGroupView,
): number {
	if (group !== focusedGroup) return 1;
	const lanes = project[trackGroups[group]].map(({ rowIndex }) => rowIndex + 1);
	return Math.max(1, ...lanes);
}

/**
 * How high the timeline is. Selecting a clip hides rows but moves nothing, so that the
 * picture above keeps its size.
 */
export function trackHeightTotal(
	project: ProjectState,
	view: TrackGroupView,
): number {
	const heightWith = (view: TrackGroupView) =>
		trackGroupNames
			.filter((group) => isTrackGroupShown(project, group, view))
			.map((group) => trackGroupLaneCount(project, group, view))
			.map((lanes) => Math.min(lanes, mostLanesInView) * laneHeight + groupGap)
			.reduce((sum, height) => sum + height, mainTrackBottom + groupGap);
	return Math.max(
		mainTrackBottom + groupGap + laneHeight,
		heightWith({}),
		heightWith({ focusedGroup: view.focusedGroup }),
	);
}
