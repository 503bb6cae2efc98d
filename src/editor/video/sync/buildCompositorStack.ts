import type {
	AudioTrack,
	StackTrack,
} from "../../../../engine/protocol/stack.ts";
import { cropOf } from "../../../../engine/render/placement.ts";
import {
	type PictureValues,
	pictureValues,
	soundValues,
	valuesOf,
} from "../../../../protocol/itemValues.ts";
import { areCaptions } from "../../../project/captions.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import {
	identityTransform,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import type { HeardSound } from "../media/voiceEffects.ts";
import { canvasTransformEquals } from "./canvasTransformEquals.ts";
import { itemFields, timeOf } from "./itemFields.ts";
import type { ItemFiles } from "./itemFiles.ts";
import { animationTracks, effectTracks, filterTracks } from "./lookTracks.ts";
import { captionTracks, mediaTrack, textTrack } from "./overlayTracks.ts";

export interface StackOptions {
	/** The effect, filter or sound whose content is being picked anew. */
	replacedId?: string;
	/** The overlay that is shown alone. */
	isolatedId?: string;
	/** The text that the user may be writing: without words, the picture asks for them. */
	writtenId?: string;
}

const canvasKeys = [
	"canvasPosX",
	"canvasPosY",
	"canvasScale",
	"canvasRotation",
];

/** Everything that lies over the main video track, as the engine draws and mixes it. */
export function buildCompositorStack(
	project: ProjectState,
	files: ItemFiles,
	{ replacedId, isolatedId, writtenId }: StackOptions = {},
): StackTrack[] {
	const kept = (item: TimelineItem) => item.clipId !== replacedId;
	const shown = (item: TimelineItem) => item.clipId !== isolatedId;
	return [
		...project.filterClips
			.filter(kept)
			.flatMap((item) => filterTracks(item, files)),
		...project.effectClips
			.filter(kept)
			.flatMap((item) => effectTracks(item, files)),
		...project.videoClips.flatMap((item) => animationTracks(item, files)),
		...project.videoOverlayClips
			.filter((item) => item.overlayId)
			.flatMap((item) => animationTracks(item, files, item.overlayId)),
		...project.videoClips.filter(hasOwnValues).map(valuesTrack),
		...project.videoClips.filter(isPlaced).map(canvasTrack),
		...project.audioClips
			.filter(kept)
			.map((item) => soundTrack(item, files.heardSound(item))),
		...project.videoOverlayClips
			.filter((item) => item.isVideoOverlay)
			.map((item) => overlaySoundTrack(item, files)),
		...project.textClips.flatMap((item) =>
			areCaptions(item)
				? captionTracks(item, files, project)
				: textTrack(item, files, {
						asksForWords: item.clipId === writtenId,
					}),
		),
		...project.videoOverlayClips
			.filter(shown)
			.map((item) => mediaTrack(item, files)),
	];
}

const hasKeyframes = (
	{ keyframes }: Pick<TimelineItem, "keyframes">,
	keys: string[],
) => keys.some((key) => keyframes[key]?.length);

const valueNames = Object.keys(pictureValues) as (keyof PictureValues)[];

const hasOwnValues = (item: TimelineItem) =>
	valueNames.some((name) => item[name] !== pictureValues[name].range.neutral) ||
	hasKeyframes(item, valueNames);

const isPlaced = (item: TimelineItem) =>
	!canvasTransformEquals(item.canvasTransform, identityTransform) ||
	hasKeyframes(item, canvasKeys);

/** Brings the engine all that `pictureValues` names of a main clip. */
const valuesTrack = (item: TimelineItem): StackTrack => ({
	...itemFields(item, `${item.clipId}_opacity`),
	type: "opacity",
	clipId: item.clipId,
});

function canvasTrack(item: TimelineItem): StackTrack {
	const { positionX, positionY, scale, rotation, mirrored } =
		item.canvasTransform;
	return {
		...itemFields(item, `${item.clipId}_canvas`),
		type: "canvas_transform",
		clipId: item.clipId,
		canvasPosX: positionX,
		canvasPosY: positionY,
		canvasScale: scale,
		canvasRotation: rotation,
		canvasMirrored: mirrored,
		...cropOf(item.canvasTransform),
	};
}

function soundTrack(item: TimelineItem, heard: HeardSound): AudioTrack {
	const track = audioTrack(item, heard.path, item.clipId);
	const contentOffsetSec = track.contentOffsetSec - heard.fromSec;
	return { ...track, contentOffsetSec };
}

function audioTrack(
	item: TimelineItem,
	path: string,
	trackId: string,
): AudioTrack {
	return {
		...timeOf(item, trackId),
		type: "audio",
		audioFilePath: path,
		contentOffsetSec: item.contentOffsetSec,
		trimStartSec: item.trimStartSec,
		...valuesOf(soundValues, item),
	};
}

const overlaySoundTrack = (
	item: TimelineItem,
	files: ItemFiles,
): AudioTrack => ({
	...audioTrack(item, files.mediaPath(item), `${item.clipId}_audio`),
	...(item.speedSegments.length && { speedSegments: item.speedSegments }),
});
