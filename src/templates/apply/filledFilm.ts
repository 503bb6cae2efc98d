import type { FaceArea } from "../../../engine/models/faces/findFaces.ts";
import { wholePicture } from "../../../engine/render/placement.ts";
import type { TemplateProject } from "../../../protocol/templates/templateProject.ts";
import { centerCropForAspect } from "../../editor/crop/centerCropForAspect.ts";
import { cropForFaces } from "../../editor/crop/cropForFaces.ts";
import { facesIn, glancePixels } from "../../editor/faces/facesIn.ts";
import {
	type ClipMedia,
	type MediaProbe,
	prepareClipMedia,
} from "../../editor/video/media/clipMedia.ts";
import { wordsOffFaces } from "../../editor/video/timeline/canvas/wordsOffFaces.ts";
import {
	longestPhotoSec,
	photoFps,
} from "../../editor/video/timeline/edits/replaceMedia.ts";
import { sameLengthSec } from "../../editor/video/timeline/times/filmPart.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import type { CompositorController } from "../../native/compositorController.ts";
import {
	clipMediaPath,
	clipVersionFolder,
	videoFileOf,
} from "../../project/clips/clipFiles.ts";
import {
	infoJsonPathIn,
	loadVideoInfo,
	type VideoInfo,
} from "../../project/clips/videoInfo.ts";
import type { ProjectDocument } from "../../project/projectDocument.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { instantiateTemplate } from "../snapshot/instantiateTemplate.ts";
import {
	aspectOf,
	neededSecOf,
	type PickedImageAsset,
	type PickedVideoAsset,
} from "../snapshot/slotFill.ts";
import type { TemplateApplyRecord } from "./applyRecord.ts";
import type { SeenPart } from "./ChoosePart.tsx";

/** Which media each clip of the film shows, by its number among those of the clip. */
type Versions = ReadonlyMap<string, number>;

/** Something that was picked, as it lies in a folder of its own. */
export interface StoredPick extends ClipMedia {
	folder: string;
	/** Who is seen in it: it may take a while until that is known. */
	faces: Promise<readonly FaceArea[]>;
	/** The same for the same thing, whenever it is picked. */
	assetId: string;
	/** What of it the user wants to see. */
	seen?: SeenPart;
}

/** Makes media for a clip of what was picked; fails with a sentence for the user. */
export async function storePick(
	folder: string,
	picked: File,
	engine: MediaProbe & Pick<CompositorController, "pictureAt">,
	onMeasured?: () => void,
): Promise<StoredPick> {
	let faces: StoredPick["faces"] | undefined;
	const probe = (path: string) =>
		engine.compositorProbe(
			path,
			(picture) => {
				faces = facesIn(Promise.resolve(picture));
			},
			glancePixels,
		);
	const media = await prepareClipMedia(
		folder,
		picked,
		{ compositorProbe: probe },
		onMeasured,
	);
	faces ??= facesIn(engine.pictureAt(media.path, 0, glancePixels));
	const assetId = `${picked.name}_${picked.size}_${picked.lastModified}`;
	return { ...media, folder, faces, assetId };
}

/** What a place notes of it; fails with a sentence for the user when it is too short there. */
export async function assetFor(
	template: TemplateProject,
	slotClipId: string,
	{ assetId, path, isImage, info, faces, seen }: StoredPick,
): Promise<PickedVideoAsset | PickedImageAsset> {
	const neededSec = neededSecOf(template, slotClipId);
	if (!isImage && info.durationSec < neededSec - sameLengthSec)
		throw new UserMessageError(
			appStrings.clipTooShort({ seconds: Math.round(neededSec * 10) / 10 }),
		);
	const size = { width: info.realWidth, height: info.realHeight };
	const aspect = aspectOf(template, slotClipId);
	const middle = centerCropForAspect(size.width, size.height, aspect);
	const asset = {
		assetId,
		localPath: path,
		...size,
		// What is seen whole waits for nobody.
		cropRect:
			middle === wholePicture
				? undefined
				: (seen?.crop ?? cropForFaces(size, aspect, await faces)),
	};
	if (isImage) return { type: "image", ...asset };
	const isMain = template.videoClips.some(
		({ clipId }) => clipId === slotClipId,
	);
	return {
		type: "video",
		...asset,
		durationSec: info.durationSec,
		fps: info.fps,
		trimStartSec: seen?.startSec ?? 0,
		// Music may play over a film that is silent itself.
		volume: template.isMuted && isMain ? 0 : 1,
	};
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

/** What is known of the media in a film's clips. */
interface KnownMedia {
	versions: Versions;
	facesOf: (clip: TimelineItem) => Promise<readonly FaceArea[]>;
	/** Of those that were just measured. */
	infoOf?: (clipId: string) => VideoInfo | undefined;
}

/** The template with all that the user has put into it, as a film that shows its media. */
export async function filledFilm(
	folder: string,
	template: TemplateProject,
	record: Pick<TemplateApplyRecord, "slots" | "textSlots" | "audioSlots">,
	known: KnownMedia,
): Promise<ProjectDocument> {
	const { slots, textSlots, audioSlots } = record;
	const film = instantiateTemplate(template, {
		fills: slots,
		texts: new Map(
			textSlots.map(({ slotOverlayId, userText, defaultText }) => [
				slotOverlayId,
				userText ?? defaultText,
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
		const { path, isImage, shown } = await mediaOf(item, folder, known);
		return {
			...item,
			...shown,
			isImage,
			imageSourcePath: isImage ? path : undefined,
		};
	});
	const overlaid = film.videoOverlayClips.map(async (item) => {
		const { path, isImage, shown } = await mediaOf(item, folder, known);
		return {
			...item,
			...shown,
			isVideoOverlay: !isImage,
			mediaOverlayPath: path,
		};
	});
	const shown = {
		...film,
		videoClips: await Promise.all(main),
		videoOverlayClips: await Promise.all(overlaid),
	};
	return wordsOffFaces(shown, known.facesOf);
}

/** What lies in a clip's folder, and how the film shows it. */
async function mediaOf(
	{ clipId }: TimelineItem,
	projectFolder: string,
	{ versions, infoOf }: KnownMedia,
) {
	const version = versions.get(clipId) ?? 0;
	const path = clipMediaPath(clipId, version, projectFolder);
	if (!path) throw new Error(`${clipId} has no media`);
	const folder = clipVersionFolder(clipId, version, projectFolder);
	const isImage = path !== videoFileOf(folder);
	const info =
		infoOf?.(clipId) ?? (await loadVideoInfo(infoJsonPathIn(folder)));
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
