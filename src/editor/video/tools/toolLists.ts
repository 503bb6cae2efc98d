import { remoteConfigBool } from "../../../app/remoteConfig.ts";
import {
	findItem,
	type ProjectState,
	type TrackName,
} from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import type { EditorTool } from "../../tools/tool.ts";
import { audioFade } from "./audioFade.tsx";
import { deleteItem } from "./deleteItem.ts";
import { duplicateItem } from "./duplicateItem.ts";
import { mediaOverlay } from "./mediaOverlay.ts";
import { motion } from "./motion.tsx";
import { opacity } from "./opacity.tsx";
import { replaceItem } from "./replaceItem.ts";
import { splitMedia } from "./splitMedia.ts";
import { audioVolume, videoVolume } from "./volume.tsx";

/** What is selected, as far as the tools tell it apart. */
export type Selection =
	| "nothing"
	| "video"
	| "photo"
	| "videoOverlay"
	| "photoOverlay"
	| "audio"
	| "text"
	| "effect"
	| "filter";

/** The tools for each selection, in the order of the bar. */
const toolLists: Record<Selection, readonly EditorTool[]> = {
	nothing: [
		...[mediaOverlay, splitMedia, replaceItem, duplicateItem],
		...[videoVolume, motion, opacity],
	],
	video: [
		...[mediaOverlay, splitMedia, replaceItem, duplicateItem, deleteItem],
		...[videoVolume, motion, opacity],
	],
	photo: [
		...[mediaOverlay, splitMedia, replaceItem, duplicateItem, deleteItem],
		opacity,
	],
	videoOverlay: [
		...[splitMedia, replaceItem, duplicateItem, deleteItem],
		...[videoVolume, audioFade, motion, opacity],
	],
	photoOverlay: [splitMedia, replaceItem, duplicateItem, deleteItem, opacity],
	audio: [splitMedia, audioVolume, audioFade, duplicateItem, deleteItem],
	text: [duplicateItem, deleteItem],
	effect: [duplicateItem, deleteItem],
	filter: [duplicateItem, deleteItem],
};

export function toolsFor(selection: Selection): EditorTool[] {
	return toolLists[selection].filter(
		({ remoteFlag }) => !remoteFlag || remoteConfigBool(remoteFlag),
	);
}

const selections: Record<TrackName, (item: TimelineItem) => Selection> = {
	videoClips: ({ isImage }) => (isImage ? "photo" : "video"),
	videoOverlayClips: ({ isVideoOverlay }) =>
		isVideoOverlay ? "videoOverlay" : "photoOverlay",
	audioClips: () => "audio",
	textClips: () => "text",
	effectClips: () => "effect",
	filterClips: () => "filter",
};

export function selectionOf(
	project: ProjectState,
	selectedId: string | undefined,
): Selection {
	const found = selectedId && findItem(project, selectedId);
	return found ? selections[found.track](found.item) : "nothing";
}
