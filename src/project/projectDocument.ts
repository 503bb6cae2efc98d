import type { TimelineItem } from "./timelineItem.ts";

/** The tracks, in the order in which they are stored. */
export const trackNames = [
	"videoClips",
	"textClips",
	"effectClips",
	"filterClips",
	"audioClips",
	"videoOverlayClips",
] as const;

export type TrackName = (typeof trackNames)[number];

export type Tracks = Readonly<Record<TrackName, readonly TimelineItem[]>>;

/**
 * A video project at one moment. It never changes: an edit makes a new state that
 * shares all untouched items with the old one, which then serves as the undo step.
 */
export interface ProjectState extends Tracks {
	/** Next free number of each series of ids: "clip_7", "overlay_2", ... */
	readonly nextOverlayId: number;
	readonly nextClipId: number;
	readonly nextEffectId: number;
	readonly nextFilterId: number;
	readonly nextAudioId: number;
	/** Pixels; absent until the first media is measured. */
	readonly canvasWidth?: number;
	readonly canvasHeight?: number;
	readonly isMuted: boolean;
	/** Whether texts, filters and effects follow the clips they lie on. */
	readonly linkMode: boolean;
}

/** A state as the history keeps it. */
export interface ProjectDocument extends ProjectState {
	readonly createdAt: Date;
	/** The edit that led here. */
	readonly description?: string;
}

export const emptyProject: ProjectState = {
	videoClips: [],
	textClips: [],
	effectClips: [],
	filterClips: [],
	audioClips: [],
	videoOverlayClips: [],
	nextOverlayId: 0,
	nextClipId: 1,
	nextEffectId: 0,
	nextFilterId: 0,
	nextAudioId: 0,
	isMuted: false,
	linkMode: false,
};

/** The state as a step of the history, under the label of the edit that made it. */
export function snapshotProjectDocument(
	state: ProjectState,
	description?: string,
): ProjectDocument {
	return { ...state, createdAt: new Date(), description };
}

/** The track that holds the item, its place there and the item; none if it is gone. */
export function findItem(tracks: Tracks, clipId: string) {
	for (const track of trackNames) {
		const index = tracks[track].findIndex((item) => item.clipId === clipId);
		const item = tracks[track][index];
		if (item) return { track, index, item };
	}
}

/** The same project with one item changed; the project itself when nothing changed. */
export function changeItem<T extends Tracks>(
	tracks: T,
	clipId: string,
	change: (item: TimelineItem) => TimelineItem,
): T {
	const found = findItem(tracks, clipId);
	const changed = found && change(found.item);
	if (!found || changed === found.item) return tracks;
	return {
		...tracks,
		[found.track]: tracks[found.track].with(
			found.index,
			changed as TimelineItem,
		),
	};
}
