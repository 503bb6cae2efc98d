import type {
	TemplateClip,
	TemplateProject,
} from "../../../protocol/templates/templateProject.ts";
import { usedSourceSeconds } from "../../editor/video/timeline/times/clipSpeed.ts";
import {
	optional,
	required,
	type StoredMap,
	withoutAbsent,
} from "../../project/storedFields.ts";

/** So much of a video fills the clip to its end. */
export function sourceSecFor({
	slotInfo,
	durationSec,
	speedFactor = 1,
	speedSegments = [],
}: TemplateClip): number {
	return (
		slotInfo?.slotMinSourceDurationSec ??
		usedSourceSeconds({ durationSec, speedFactor, speedSegments })
	);
}

/** So much of a video is needed for a place. */
export function neededSecOf(
	{ videoClips, videoOverlayClips }: TemplateProject,
	slotClipId: string,
): number {
	const clip = [...videoClips, ...videoOverlayClips].find(
		({ clipId }) => clipId === slotClipId,
	);
	return clip ? sourceSecFor(clip) : 0;
}

export const defaultCanvas = { width: 1080, height: 1920 };

/** How wide a place is for its height; 0 where that can't be told. */
export function aspectOf(
	{
		videoOverlayClips,
		overlays,
		canvasWidth = defaultCanvas.width,
		canvasHeight = defaultCanvas.height,
	}: TemplateProject,
	slotClipId: string,
): number {
	const canvas = canvasWidth / canvasHeight;
	const over = videoOverlayClips.find(({ clipId }) => clipId === slotClipId);
	if (!over) return canvas;
	const box = overlays.find(({ id }) => id === over.overlayId);
	return box ? (box.sizeW / box.sizeH) * canvas : 0;
}

const slotKinds = ["video", "image", "videoOverlay"] as const;

/** A clip of the film itself, or a picture or a video over it. */
type SlotKind = (typeof slotKinds)[number];

interface PickedAsset {
	/** Names what was picked: the same thing has the same one. */
	assetId: string;
	localPath: string;
	width: number;
	height: number;
	/** Left, top, right and bottom of what is seen, as shares of the picture; else its middle. */
	cropRect?: readonly [number, number, number, number];
}

export interface PickedImageAsset extends PickedAsset {
	type: "image";
}

export interface PickedVideoAsset extends PickedAsset {
	type: "video";
	durationSec: number;
	fps: number;
	/** Where the part begins that is shown. */
	trimStartSec: number;
	/** 1 is as loud as it was filmed. */
	volume: number;
}

/** A place in a template, and what the user has put there. */
export interface TemplateSlotFill {
	slotClipId: string;
	kind: SlotKind;
	/** So much of a video is needed; any photo will do. */
	minDurationSec: number;
	/** What is put there is then edited as the template's author had theirs edited. */
	isAiEdit: boolean;
	aiApplied: boolean;
	pickedAsset?: PickedVideoAsset | PickedImageAsset;
}

/** The places of a template that wait for something, in the order in which they are filled. */
export function listTemplateSlots({
	videoClips,
	videoOverlayClips,
}: TemplateProject): TemplateSlotFill[] {
	const isOpen = ({ slotInfo }: TemplateClip) => slotInfo?.isReplaceable;
	const slot = (
		{ clipId, lastAiEditPrompt }: TemplateClip,
		kind: SlotKind,
		minDurationSec: number,
	): TemplateSlotFill => ({
		slotClipId: clipId,
		kind,
		minDurationSec,
		isAiEdit: kind !== "image" && !!lastAiEditPrompt,
		aiApplied: false,
	});
	return [
		...videoClips
			.filter(isOpen)
			.map((clip) =>
				slot(clip, "video", clip.slotInfo?.slotMinSourceDurationSec ?? 0),
			),
		...videoOverlayClips
			.filter(isOpen)
			.map((clip) =>
				clip.isVideoOverlay
					? slot(
							clip,
							"videoOverlay",
							clip.slotInfo?.slotMinSourceDurationSec ?? clip.durationSec,
						)
					: slot(clip, "image", 0),
			),
	];
}

export function slotFillToJson(fill: TemplateSlotFill): StoredMap {
	return withoutAbsent({
		slotClipId: fill.slotClipId,
		kind: fill.kind,
		minDurationSec: fill.minDurationSec,
		isAiEdit: fill.isAiEdit,
		aiApplied: fill.aiApplied,
		pickedAsset: fill.pickedAsset && withoutAbsent({ ...fill.pickedAsset }),
	});
}

/** Fails on a missing or wrong field. */
export function slotFillFromJson(map: StoredMap): TemplateSlotFill {
	const name = required(map, "kind", "text");
	const kind = slotKinds.find((kind) => kind === name);
	if (!kind) throw new TypeError(`There is no slot of the kind "${name}"`);
	const picked = optional(map, "pickedAsset", "map");
	return {
		slotClipId: required(map, "slotClipId", "text"),
		kind,
		minDurationSec: required(map, "minDurationSec", "number"),
		isAiEdit: optional(map, "isAiEdit", "flag") ?? false,
		aiApplied: optional(map, "aiApplied", "flag") ?? false,
		pickedAsset: picked && pickedAssetFromJson(picked),
	};
}

function pickedAssetFromJson(
	map: StoredMap,
): PickedVideoAsset | PickedImageAsset {
	const asset = {
		assetId: required(map, "assetId", "text"),
		localPath: required(map, "localPath", "text"),
		width: required(map, "width", "integer"),
		height: required(map, "height", "integer"),
		cropRect: cropRect(map.cropRect),
	};
	if (optional(map, "type", "text") === "image")
		return { type: "image", ...asset };
	return {
		type: "video",
		...asset,
		durationSec: required(map, "durationSec", "number"),
		fps: required(map, "fps", "number"),
		trimStartSec: optional(map, "trimStartSec", "number") ?? 0,
		volume: optional(map, "volume", "number") ?? 1,
	};
}

function cropRect(stored: unknown): PickedAsset["cropRect"] {
	if (!Array.isArray(stored) || stored.length !== 4) return undefined;
	if (!stored.every(Number.isFinite))
		throw new TypeError('"cropRect" must be four numbers');
	return stored as [number, number, number, number];
}
