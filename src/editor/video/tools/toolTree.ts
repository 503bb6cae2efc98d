import type { IconName } from "../../../ui/icons/drawings.ts";
import { isOffered } from "../../tools/isOffered.ts";
import type { TrackGroup } from "../timeline/tracks/trackGroups.ts";
import { aiEdits } from "./aiEdit/aiEdits.tsx";
import { aiStyles } from "./aiEdit/aiStyles.tsx";
import { colorize } from "./aiEdit/colorize.tsx";
import { enhance } from "./aiEdit/enhance.tsx";
import { crop } from "./crop.tsx";
import { cut } from "./cut/cut.tsx";
import { deleteItem } from "./deleteItem.ts";
import { duplicateItem } from "./duplicateItem.ts";
import { eraser, textEraser } from "./eraser/eraser.tsx";
import { faceBlur } from "./faceBlur.tsx";
import { fpsIncrease } from "./fpsIncrease.ts";
import {
	adjustFilter,
	videoColorsBend,
	videoTune,
} from "./looks/adjustments.tsx";
import { animations } from "./looks/animations.tsx";
import { addEffect, adjustEffect } from "./looks/effects.tsx";
import { addFilter } from "./looks/filters.tsx";
import { opacity } from "./looks/opacity.tsx";
import { mediaOverlay } from "./mediaOverlay.ts";
import { motion } from "./motion.tsx";
import { outPaint } from "./outPaint.tsx";
import { replaceItem } from "./replaceItem.ts";
import type { Selection } from "./selection.ts";
import { addAudio } from "./sound/addAudio.tsx";
import { audioFade } from "./sound/audioFade.tsx";
import { audioFilter } from "./sound/audioFilter.tsx";
import { deNoise } from "./sound/deNoise.ts";
import { extractAudio } from "./sound/extractAudio.ts";
import { replaceAudio, uploadAudio } from "./sound/uploadAudio.ts";
import { voiceOver } from "./sound/voiceOver.tsx";
import { audioVolume, videoVolume } from "./sound/volume.tsx";
import { splitMedia } from "./splitMedia.ts";
import { stabilize } from "./stabilize.tsx";
import { addSticker } from "./sticker/addSticker.ts";
import { editSticker } from "./sticker/editSticker.ts";
import { addText } from "./text/addText.ts";
import { captions } from "./text/captions.tsx";
import { editText } from "./text/editText.ts";
import type { VideoTool } from "./tool.ts";
import { videoAspectRatio } from "./videoAspectRatio.tsx";
import { videoRotate } from "./videoRotate.tsx";

export type ToolGroupName =
	| "editGroup"
	| "videoAiEdit"
	| "textGroup"
	| "audioGroup"
	| "effectsGroup"
	| "filtersGroup";

interface ToolGroup {
	name: ToolGroupName;
	icon: IconName;
	tools: readonly (ToolGroup | VideoTool)[];
}

const aiEditGroup: ToolGroup = {
	name: "videoAiEdit",
	icon: "groupAiEdit",
	tools: [aiStyles, ...aiEdits],
};

/** What the bar offers without a selection, each in its order. A group without tools is not shown. */
const tree: readonly (ToolGroup | VideoTool)[] = [
	{
		name: "editGroup",
		icon: "groupEdit",
		tools: [
			// Whoever has tapped a clip looks here.
			aiEditGroup,
			mediaOverlay,
			splitMedia,
			replaceItem,
			duplicateItem,
			deleteItem,
			animations,
			eraser,
			textEraser,
			colorize,
			cut,
			crop,
			outPaint,
			faceBlur,
			enhance,
			videoVolume,
			deNoise,
			audioFade,
			motion,
			fpsIncrease,
			videoRotate,
			opacity,
			stabilize,
		],
	},
	aiEditGroup,
	{ name: "textGroup", icon: "text", tools: [addText, addSticker, captions] },
	{
		name: "audioGroup",
		icon: "audio",
		tools: [addAudio, extractAudio, voiceOver, uploadAudio],
	},
	{ name: "effectsGroup", icon: "videoEffect", tools: [addEffect] },
	{
		name: "filtersGroup",
		icon: "filters",
		tools: [addFilter, videoTune, videoColorsBend],
	},
	videoAspectRatio,
];

/** What the bar offers for items that have tools of their own. */
const itemTools: Partial<Record<Selection, readonly VideoTool[]>> = {
	text: [editText, duplicateItem, deleteItem],
	sticker: [editSticker, duplicateItem, deleteItem],
	audio: [
		...[splitMedia, audioVolume, audioFade, audioFilter, replaceAudio],
		...[duplicateItem, deleteItem],
	],
	effect: [adjustEffect, duplicateItem, deleteItem],
	filter: [adjustFilter, duplicateItem, deleteItem],
};

/** Whether the bar then leaves the tools of the group aside. */
export const hasOwnTools = (selection: Selection) => selection in itemTools;

const isGroup = (entry: ToolGroup | VideoTool): entry is ToolGroup =>
	"tools" in entry;

const toolsOf = (entry: ToolGroup | VideoTool): VideoTool[] =>
	isGroup(entry) ? entry.tools.flatMap(toolsOf) : [entry];

const clips: readonly Selection[] = ["video", "photo"];

/** Whether a tool works on what is selected; without a selection it may be anything. */
function suits(tool: VideoTool, selection: Selection): boolean {
	if (!isOffered(tool)) return false;
	const { worksOn } = tool;
	if (!worksOn) return true;
	// Without a selection it is the clip under the playhead that is meant.
	const meant = selection === "nothing" ? clips : [selection];
	return meant.some((kind) => worksOn.includes(kind));
}

/** The bar's entries: the tools of the selected item, of the open group, or all groups. */
export function barEntries(
	selection: Selection,
	group: string | undefined,
): (ToolGroup | VideoTool)[] {
	const ofGroup = tree.filter(isGroup).find(({ name }) => name === group);
	const entries = itemTools[selection] ?? ofGroup?.tools ?? tree;
	return entries.flatMap((entry) => {
		const tools = toolsOf(entry).filter((tool) => suits(tool, selection));
		// A tool that is alone in its group needs no tap on the group first.
		if (tools.length === 1) return tools;
		return tools.length ? entry : [];
	});
}

/** Every tool that could be used now, for those who don't go through the bar. */
export function toolsFor(selection: Selection): VideoTool[] {
	const tools = itemTools[selection] ?? tree.flatMap(toolsOf);
	return tools.filter((tool) => suits(tool, selection));
}

/** A tool of the bar by its name, and the group that holds it. */
export function findTool(
	name: string,
): { tool: VideoTool; group?: ToolGroupName } | undefined {
	for (const entry of tree) {
		const tools = isGroup(entry) ? entry.tools : [entry];
		const tool = tools.find(
			(tool): tool is VideoTool => !isGroup(tool) && tool.name === name,
		);
		if (tool) return { tool, group: isGroup(entry) ? entry.name : undefined };
	}
	return undefined;
}

const groupsOfItems: Record<Selection, ToolGroupName | undefined> = {
	nothing: undefined,
	video: "editGroup",
	photo: "editGroup",
	videoOverlay: "editGroup",
	photoOverlay: "editGroup",
	audio: "audioGroup",
	text: "textGroup",
	sticker: "textGroup",
	effect: "effectsGroup",
	filter: "filtersGroup",
};

/** Whether a group's tools work on clips and what lies over them. */
export const isForClips = (group: string | undefined) =>
	group === "editGroup" || group === aiEditGroup.name;

/** Where the bar's way back leads from a group, with or without an item selected. */
export const groupAround = (
	group: string | undefined,
	isItemSelected: boolean,
) => (isItemSelected && group === aiEditGroup.name ? "editGroup" : undefined);

/** The group that opens with an item that was selected. */
export const toolGroupOf = (selection: Selection) => groupsOfItems[selection];

/** The group that opens when the timeline unfolds one of its own; overlays have none. */
export const toolGroupOfTracks: Partial<Record<TrackGroup, ToolGroupName>> = {
	text: "textGroup",
	effects: "effectsGroup",
	filters: "filtersGroup",
	audio: "audioGroup",
};

export const toolGroupsOfTracks = new Set<string | undefined>(
	Object.values(toolGroupOfTracks),
);
