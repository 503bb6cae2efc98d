import type { MediaInfo } from "../../../engine/protocol/mediaInfo.ts";
import { openStorageFile } from "../../backend/storage/storageFiles.ts";
import type { CompositorController } from "../../native/compositorController.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import {
	copyLocalFile,
	deleteLocalFile,
	importLocalFile,
	localBase,
	localFileExists,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { videoFileOf } from "../../project/clips/clipFiles.ts";
import {
	infoJsonPathIn,
	saveVideoInfo,
	type VideoInfo,
	videoInfoForImage,
	videoInfoFromProbe,
	videoInfoIsComplete,
} from "../../project/clips/videoInfo.ts";
import { decodeImageFile } from "./decodeImageFile.ts";
import { isImageFileName } from "./isImageFileName.ts";
import { watchMediaImport } from "./mediaImports.ts";

/** What the user picked: a file of theirs, or the path of one of the app's. */
export type PickedMedia = File | string;

export type MediaProbe = Pick<CompositorController, "compositorProbe">;

/** The stored media of a clip version. */
export interface ClipMedia {
	path: string;
	isImage: boolean;
	info: VideoInfo;
}

/** The picked file is no video or photo that can be edited. */
export class PickedClipError extends Error {
	override name = "PickedClipError";
}

export function nameOf(media: PickedMedia): string {
	const path = typeof media === "string" ? media : media.name;
	return path.slice(path.lastIndexOf("/") + 1);
}

/** Stores picked media as a clip version: copied if a video, as a PNG if a photo. */
export async function prepareClipMedia(
	versionFolder: string,
	picked: PickedMedia,
	engine: MediaProbe,
): Promise<ClipMedia> {
	const isNamedPhoto =
		isImageFileName(nameOf(picked)) ||
		(typeof picked !== "string" && picked.type.startsWith("image/"));
	if (isNamedPhoto) return storePhoto(versionFolder, await fileOf(picked));

	const path = videoFileOf(versionFolder);
	await storePicked(picked, path);
	const probed = await probe(path, engine);
	if (probed.kind === "image") {
		const photo = await storePhoto(versionFolder, await openLocalFile(path));
		await deleteLocalFile(path);
		return photo;
	}
	const info = validVideoInfo(probed, path);
	await saveVideoInfo(info, infoJsonPathIn(versionFolder));
	return { path, isImage: false, info };
}

/**
 * Puts picked media under a path, where it can be used at once: a file of the user's is
 * copied meanwhile, one of the app's own shares its bytes.
 */
export async function storePicked(
	picked: PickedMedia,
	path: string,
): Promise<void> {
	if (typeof picked !== "string")
		watchMediaImport((await importLocalFile(path, picked)).stored);
	else if (localFileExists(picked)) await copyLocalFile(picked, path);
	else await writeLocalFile(path, await openStorageFile(picked));
}

/** Measures a stored video again. */
export async function measureVideo(
	path: string,
	engine: MediaProbe,
): Promise<VideoInfo> {
	return validVideoInfo(await probe(path, engine), path);
}

const fileOf = async (picked: PickedMedia): Promise<Blob> =>
	typeof picked === "string" ? openStorageFile(picked) : picked;

async function storePhoto(
	versionFolder: string,
	source: Blob,
): Promise<ClipMedia> {
	const { path, width, height } = await decodeImageFile(
		source,
		`${versionFolder}image.png`,
	).catch((cause) => {
		throw new PickedClipError("The photo can't be read", { cause });
	});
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
		throw new PickedClipError("The video can't be read", { cause });
	}
}

function validVideoInfo(probed: MediaInfo, path: string): VideoInfo {
	const info = videoInfoFromProbe({
		realWidth: probed.width,
		realHeight: probed.height,
		videoType: probed.hasAudio ? "videoWithAudio" : "videoWithoutAudio",
		fps: probed.fps,
		frameCount: Math.round(probed.duration * probed.fps),
		durationSec: probed.duration,
		rotationDegrees: probed.rotation,
		codec: probed.codec,
		container: probed.container,
		bitDepth: probed.bitDepth,
		isHDR: probed.isHDR,
		isVFR: probed.isVFR,
	});
	if (videoInfoIsComplete(info)) return info;
	logWarning(
		`Picked clip has invalid media properties: ${path} ${JSON.stringify(info)}`,
	);
	logAnalyticsEvent("editor_clip_fail", { reason: "invalid" });
	throw new PickedClipError("The video has no pictures");
}
