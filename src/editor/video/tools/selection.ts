import {
	findItem,
	type ProjectState,
	type TrackName,
} from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";

/** What is selected, as far as the tools tell it apart. */
export type Selection =
	| "nothing"
	| "video"
	| "photo"
	| "videoOverlay"
	| "photoOverlay"
	| "audio"
	| "text"
	| "sticker"
	| "effect"
	| "filter";

const selections: Record<TrackName, (item: TimelineItem) => Selection> = {
	videoClips: ({ isImage }) => (isImage ? "photo" : "video"),
	videoOverlayClips: ({ isVideoOverlay }) =>
		isVideoOverlay ? "videoOverlay" : "photoOverlay",
	audioClips: () => "audio",
	textClips: ({ stickerAssetPath }) => (stickerAssetPath ? "sticker" : "text"),
	effectClips: () => "effect",
	filterClips: () => "filter",
};

export const kindOf = (item: TimelineItem, track: TrackName): Selection =>
	selections[track](item);

export function selectionOf(
	project: ProjectState,
	selectedId: string | undefined,
): Selection {
	const found = selectedId && findItem(project, selectedId);
	return found ? kindOf(found.item, found.track) : "nothing";
}
