import type { TemplateProject } from "../../../protocol/templates/templateProject.ts";
import { centerCropForAspect } from "../../editor/crop/centerCropForAspect.ts";
import { findItem, type ProjectState } from "../../project/projectDocument.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import { filmIdsOf } from "../snapshot/instantiateTemplate.ts";
import type {
	PickedImageAsset,
	PickedVideoAsset,
} from "../snapshot/slotFill.ts";
import type { TemplateApplyRecord } from "./applyRecord.ts";

type Filled = Pick<TemplateApplyRecord, "slots" | "textSlots" | "audioSlots">;

/**
 * What the film makes of the places by now, whoever has changed it: a tool, undo, or work that
 * has come back from the server. The film can be made of it again.
 */
export function recordOfFilm(
	template: TemplateProject,
	record: Filled & Pick<TemplateApplyRecord, "aiJobs">,
	film: ProjectState,
	mediaOf: (item: TimelineItem) => string | undefined,
): Filled {
	const ids = filmIdsOf(template);
	const itemOf = (clipId: string) =>
		findItem(film, ids.clips.get(clipId) ?? "")?.item;
	return {
		slots: record.slots.map((slot) => {
			const item = itemOf(slot.slotClipId);
			if (!item && slot.kind === "video") return slot;
			// Places over the film may stay empty: undo takes out what was put there.
			if (!item) return { ...slot, pickedAsset: undefined };
			const { assetId = item.clipId } = slot.pickedAsset ?? {};
			return {
				...slot,
				// Only what a model has made of a clip brings its wish along.
				aiApplied: !!record.aiJobs[slot.slotClipId] && !!item.lastAiEditPrompt,
				pickedAsset: assetOf(item, assetId, mediaOf, film),
			};
		}),
		textSlots: record.textSlots.map((slot) => {
			const id = ids.overlays.get(slot.slotOverlayId);
			const text = film.textClips.find(({ overlayId }) => overlayId === id);
			if (!text) return { ...slot, isVisible: false };
			const { customText: said = "" } = text;
			const isOwn = slot.userText !== undefined || said !== slot.defaultText;
			return { ...slot, isVisible: true, userText: isOwn ? said : undefined };
		}),
		audioSlots: record.audioSlots.map((slot) => {
			const sound = itemOf(slot.clipId);
			if (!sound) return slot;
			const isOwn = sound.audioFilePath !== slot.defaultAssetUrl;
			return {
				...slot,
				userAssetUrl: isOwn ? sound.audioFilePath : undefined,
				userName: isOwn ? sound.label || slot.userName : undefined,
			};
		}),
	};
}

function assetOf(
	item: TimelineItem,
	assetId: string,
	mediaOf: (item: TimelineItem) => string | undefined,
	film: ProjectState,
): PickedVideoAsset | PickedImageAsset {
	const asset = {
		assetId,
		localPath: mediaOf(item) ?? "",
		width: item.sourceWidth,
		height: item.sourceHeight,
		cropRect: ownCropOf(item, film),
	};
	const isImage =
		item.isVideoOverlay === undefined ? item.isImage : !item.isVideoOverlay;
	if (isImage) return { type: "image", ...asset };
	return {
		type: "video",
		...asset,
		durationSec: item.contentDurationSec,
		fps: item.fps,
		trimStartSec: item.contentOffsetSec + item.trimStartSec,
		volume: item.audioVolume / 100,
	};
}

/** Nothing while it is the middle of the picture, which other media show, too. */
function ownCropOf(
	{
		canvasTransform,
		sourceWidth,
		sourceHeight,
		isVideoOverlay,
		box,
	}: TimelineItem,
	{ canvasWidth = 1080, canvasHeight = 1920 }: ProjectState,
): PickedVideoAsset["cropRect"] {
	const { cropLeft, cropTop, cropRight, cropBottom } = canvasTransform;
	const aspect =
		isVideoOverlay === undefined
			? canvasWidth / canvasHeight
			: (box.sizeW * canvasWidth) / (box.sizeH * canvasHeight);
	const middle = centerCropForAspect(sourceWidth, sourceHeight, aspect);
	const crop = [cropLeft, cropTop, cropRight, cropBottom] as const;
	const isMiddle = Object.values(middle).every(
		(side, at) => Math.abs(side - (crop[at] ?? 0)) < 1e-3,
	);
	return isMiddle ? undefined : crop;
}
