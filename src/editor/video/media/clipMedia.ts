import type { MediaError } from "../../../../engine/media/mediaError.ts";
import { decodePicture } from "../../../../engine/media/pictures/decodePicture.ts";
import { isMoving } from "../../../../engine/media/pictures/isMoving.ts";
import type { MediaInfo } from "../../../../engine/protocol/mediaInfo.ts";
import {
	copyAppFile,
	openStorageFile,
} from "../../../backend/storage/storageFiles.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { videoInfoOfMedia } from "../../../media/probeVideoMeta.ts";
import type { CompositorController } from "../../../native/compositorController.ts";
import { logAnalyticsEvent } from "../../../platform/analytics/logAnalyticsEvent.ts";
import { DiskFullError } from "../../../platform/files/fileErrors.ts";
import {
	deleteLocalFile,
	localBase,
	openLocalFile,
} from "../../../platform/files/localFiles.ts";
import { logWarning } from "../../../platform/log/appLog.ts";
import { videoFileOf } from "../../../project/clips/clipFiles.ts";
import {
	infoJsonPathIn,
	saveVideoInfo,
	type VideoInfo,
	videoInfoForImage,
	videoInfoIsComplete,
} from "../../../project/clips/videoInfo.ts";
import { showErrorToast } from "../../../ui/overlay/toasts.ts";
import { convertPicked, convertSound, mayBeVideo } from "./convertPicked.ts";
import { decodeImageFile } from "./decodeImageFile.ts";
import { isNamedPhoto } from "./isNamedPhoto.ts";
import { importMedia } from "./mediaImports.ts";
import { PickedClipError, unusableClip } from "./pickedClipError.ts";

/** What the user picked: a file of theirs, or the path of one of the app's. */
export type PickedMedia = File | string;

export type MediaProbe = Pick<CompositorController, "compositorProbe">;

/** The stored media of a clip version. */
export interface ClipMedia {
	path: string;
	isImage: boolean;
	info: VideoInfo;
}

export function nameOf(media: PickedMedia): string {
	const path = typeof media === "string" ? media : media.name;
	return path.slice(path.lastIndexOf("/") + 1);
}

/**
 * Stores picked media as a clip version: copied if it moves, as a PNG if it is a photo.
 * Fails with a `PickedClipError` that tells the user what to do. `onMeasured` is called when
 * only what was found has still to be written down.
 */
export async function prepareClipMedia(
	versionFolder: string,
	picked: PickedMedia,
	engine: MediaProbe,
	onMeasured?: () => void,
): Promise<ClipMedia> {
	const photo =
		isNamedPhoto(picked) &&
		!(await isMoving(await fileOf(picked))) &&
		(await storePhoto(versionFolder, await fileOf(picked)));
	// What is not what its name says is looked into like a video.
	if (photo) return photo;

	const path = videoFileOf(versionFolder);
	await storePicked(picked, path);
	const probed = await probeOrConvert(path, picked, engine);
	if (probed.kind !== "image" || probed.duration > 0) {
		const info = validVideoInfo(probed, path);
		onMeasured?.();
		await saveVideoInfo(info, infoJsonPathIn(versionFolder));
		return { path, isImage: false, info };
	}
	const found = await storePhoto(versionFolder, await openLocalFile(path));
	if (!found) throw unusableClip("damaged");
	await deleteLocalFile(path);
	return found;
}

/**
 * Puts picked media under a path, where it can be used at once: a file of the user's is
 * copied meanwhile, one of the app's own shares its bytes.
 */
export async function storePicked(
	picked: PickedMedia,
	path: string,
): Promise<void> {
	if (typeof picked !== "string") await importMedia(path, picked);
	else await copyAppFile(picked, path);
}

/** What the browser can't play is converted, if FFmpeg can read it. */
async function probeOrConvert(
	path: string,
	picked: PickedMedia,
	engine: MediaProbe,
): Promise<MediaInfo> {
	let reason: unknown = unusableClip("notMedia");
	try {
		const probed = await probe(path, engine);
		if (probed.isSoundForeign && (await convertSound(path)))
			return probe(path, engine);
		// Only a sound was found: old kinds of video look like one.
		if (probed.kind !== "audio" || !mayBeVideo(picked)) {
			if (probed.isSoundForeign)
				void showErrorToast(appStrings.videoWithoutSound);
			return probed;
		}
	} catch (error) {
		// There is nothing in it that could be converted.
		const isLacking =
			error instanceof PickedClipError &&
			(error.problem === "empty" || error.problem === "incomplete");
		if (isLacking || !mayBeVideo(picked)) throw error;
		reason = error;
	}
	await convertPicked(path, reason);
	return probe(path, engine);
}

/** Measures a stored video again. */
export async function measureVideo(
	path: string,
	engine: MediaProbe,
): Promise<VideoInfo> {
	return validVideoInfo(await probe(path, engine), path);
}

/** The same for a photo. */
export async function measurePicture(path: string): Promise<VideoInfo> {
	const picture = await decodePicture(await openLocalFile(path));
	const { width, height } = picture;
	picture.close();
	return videoInfoForImage(width, height);
}

const fileOf = async (picked: PickedMedia): Promise<Blob> =>
	typeof picked === "string" ? openStorageFile(picked) : picked;

/** Undefined when the browser can't read it as a picture. */
async function storePhoto(
	versionFolder: string,
	source: Blob,
): Promise<ClipMedia | undefined> {
	const decoded = await decodeImageFile(
		source,
		`${versionFolder}image.png`,
	).catch((error) => {
		if (error instanceof DiskFullError) throw error;
		logWarning("A picked photo can't be read", error);
	});
	if (!decoded) return undefined;
	const { path, width, height } = decoded;
	const info = videoInfoForImage(width, height);
	await saveVideoInfo(info, infoJsonPathIn(versionFolder));
	return { path, isImage: true, info };
}

async function probe(path: string, engine: MediaProbe): Promise<MediaInfo> {
	try {
		return await engine.compositorProbe(localBase + path);
	} catch (cause) {
		logWarning(`Picked clip could not be probed: ${path}`, cause);
		logAnalyticsEvent("editor_clip_fail", { reason: "probe" });
		throw unusableClip((cause as Partial<MediaError>).problem, cause);
	}
}

function validVideoInfo(probed: MediaInfo, path: string): VideoInfo {
	const info = videoInfoOfMedia(probed);
	if (videoInfoIsComplete(info)) return info;
	logWarning(
		`Picked clip has invalid media properties: ${path} ${JSON.stringify(info)}`,
	);
	logAnalyticsEvent("editor_clip_fail", { reason: "invalid" });
	throw unusableClip("notMedia");
}
