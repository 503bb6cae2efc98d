import type { TemplateProject } from "../../../protocol/templates/templateProject.ts";
import {
	type MediaProbe,
	type PickedMedia,
	prepareClipMedia,
} from "../../editor/video/media/clipMedia.ts";
import {
	longestPhotoSec,
	photoFps,
} from "../../editor/video/timeline/edits/replaceMedia.ts";
import { sameLengthSec } from "../../editor/video/timeline/filmPart.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { copyLocalFile } from "../../platform/files/localFiles.ts";
import {
	clipMediaPath,
	clipVersionFolder,
	videoFileOf,
} from "../../project/clips/clipFiles.ts";
import {
	infoJsonPathIn,
	loadVideoInfo,
} from "../../project/clips/videoInfo.ts";
import type { ProjectDocument } from "../../project/projectDocument.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import {
	filmIdsOf,
	instantiateTemplate,
} from "../snapshot/instantiateTemplate.ts";
import {
	neededSecOf,
	type PickedImageAsset,
	type PickedVideoAsset,
	type TemplateSlotFill,
} from "../snapshot/slotFill.ts";
import type { TemplateApplyRecord } from "./applyRecord.ts";

/** Which media each clip of the film shows, by its number among those of the clip. */
export type Versions = ReadonlyMap<string, number>;

/**
 * Stores what the user picked for a place, as new media of its clip, and tells what it is.
 * Fails with a `UserMessageError` that tells the user what to do.
 */
export async function storePick(
	projectFolder: string,
	template: TemplateProject,
	slot: TemplateSlotFill,
	picked: PickedMedia,
	version: number,
	engine: MediaProbe,
): Promise<PickedVideoAsset | PickedImageAsset> {
	const clipId = filmIdsOf(template).clips.get(slot.slotClipId) as string;
	const folder = clipVersionFolder(clipId, version, projectFolder);
	const { path, isImage, info } = await prepareClipMedia(
		folder,
		picked,
		engine,
	);
	const neededSec = neededSecOf(template, slot.slotClipId);
	if (!isImage && info.durationSec < neededSec - sameLengthSec)
		throw new UserMessageError(
			appStrings.clipTooShort({ seconds: Math.round(neededSec * 10) / 10 }),
		);
	const localPath = `${projectFolder}media/${slot.slotClipId}.${isImage ? "png" : "mp4"}`;
	// Both share the bytes.
	await copyLocalFile(path, localPath);
	const asset = {
		assetId: assetIdOf(picked),
		localPath,
		width: info.realWidth,
		height: info.realHeight,
	};
	if (isImage) return { type: "image", ...asset };
	return {
		type: "video",
		...asset,
		durationSec: info.durationSec,
		fps: info.fps,
		trimStartSec: 0,
		volume: 1,
	};
}

/** The same for the same thing, whenever it is picked. */
function assetIdOf(picked: PickedMedia): string {
	if (typeof picked === "string") return picked;
	return `${picked.name}_${picked.size}_${picked.lastModified}`;
}

/** Fetches what the template itself brings. */
export async function storeFixedMedia(
	projectFolder: string,
	{ videoClips, videoOverlayClips }: TemplateProject,
	ids: ReadonlyMap<string, string>,
	engine: MediaProbe,
): Promise<void> {
	const fixed = [...videoClips, ...videoOverlayClips].map(
		async ({ clipId, slotInfo }) => {
			if (slotInfo?.isReplaceable || !slotInfo?.assetUrl) return;
			const folder = clipVersionFolder(
				ids.get(clipId) as string,
				0,
				projectFolder,
			);
			await prepareClipMedia(folder, slotInfo.assetUrl, engine);
		},
	);
	await Promise.all(fixed);
}

/** The template with all that the user has put into it, as a film that shows its media. */
export async function filledFilm(
	folder: string,
	template: TemplateProject,
	record: Pick<TemplateApplyRecord, "slots" | "textSlots" | "audioSlots">,
	versions: Versions,
): Promise<ProjectDocument> {
	const { slots, textSlots, audioSlots } = record;
	const film = instantiateTemplate(template, {
		fills: slots,
		texts: new Map(
			textSlots.map(({ slotOverlayId, userText, defaultText }) => [
				...([slotOverlayId, userText ?? defaultText] as const),
			]),
		),
		hiddenTexts: new Set(
			textSlots
				.filter(({ isVisible }) => !isVisible)
				.map(({ slotOverlayId }) => slotOverlayId),
		),
		sounds: new Map(
			audioSlots.map(({ clipId, userAssetUrl = "" }) => [clipId, userAssetUrl]),
		),
	});
	const main = film.videoClips.map(async (item) => {
		const { path, isImage, shown } = await mediaOf(item, folder, versions);
		return {
			...item,
			...shown,
			isImage,
			imageSourcePath: isImage ? path : undefined,
		};
	});
	const overlaid = film.videoOverlayClips.map(async (item) => {
		const { path, isImage, shown } = await mediaOf(item, folder, versions);
		return {
			...item,
			...shown,
			isVideoOverlay: !isImage,
			mediaOverlayPath: path,
		};
	});
	return {
		...film,
		videoClips: await Promise.all(main),
		videoOverlayClips: await Promise.all(overlaid),
	};
}

/** What lies in a clip's folder, and how the film shows it. */
async function mediaOf(
	{ clipId }: TimelineItem,
	projectFolder: string,
	versions: Versions,
) {
	const version = versions.get(clipId) ?? 0;
	const path = clipMediaPath(clipId, version, projectFolder);
	if (!path) throw new Error(`${clipId} has no media`);
	const folder = clipVersionFolder(clipId, version, projectFolder);
	const isImage = path !== videoFileOf(folder);
	const info = await loadVideoInfo(infoJsonPathIn(folder));
	return {
		path,
		isImage,
		shown: {
			activeVersion: version,
			thumbnailVersion: version,
			sourceWidth: info.realWidth,
			sourceHeight: info.realHeight,
			fps: isImage ? photoFps : info.fps,
			contentDurationSec: isImage ? longestPhotoSec : info.durationSec,
		},
	};
}
