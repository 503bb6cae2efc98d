/*
 * Turns a photo picked for a place that a model films anew into a short silent film; other picks
 * pass through untouched. `pickForModel` decides whether and how long, then `filmOfPhoto` has the
 * engine save a project with the photo as its one clip. The film is measured, its info stored
 * beside it, and the photo deleted, so callers must go on with the returned pick.
 */
import { measureVideo } from "../../editor/video/media/clipMedia.ts";
import { filmOf } from "../../editor/video/sync/filmOf.ts";
import { ItemFiles } from "../../editor/video/sync/itemFiles.ts";
import {
	longestPhotoSec,
	photoFps,
} from "../../editor/video/timeline/edits/replaceMedia.ts";
import type { CompositorController } from "../../native/compositorController.ts";
import { deleteLocalFile, localBase } from "../../platform/files/localFiles.ts";
import { videoFileOf } from "../../project/clips/clipFiles.ts";
import {
	infoJsonPathIn,
	saveVideoInfo,
} from "../../project/clips/videoInfo.ts";
import { emptyProject } from "../../project/projectDocument.ts";
import { newTimelineItem } from "../../project/timelineItem.ts";
import { type AiPlace, isForModel } from "./aiPlaces.ts";
import type { StoredPick } from "./filledFilm.ts";

export type PhotoFilmer = Pick<
	CompositorController,
	"saveFilm" | "compositorProbe"
>;

/** Models see no more. */
const longestSide = 1920;

/** What was picked for a place; a photo as a short film where a model films that place anew. */
export async function pickForModel(
	place: AiPlace | undefined,
	pick: StoredPick,
	engine: PhotoFilmer,
): Promise<StoredPick> {
	if (!pick.isImage || !place || !isForModel(place)) return pick;
	const { seconds } = place;
	// A place of 4 seconds gets a film of 4.5; one without a length gets 3.
	return filmOfPhoto(pick, seconds > 0 ? seconds + 0.5 : 3, engine);
}

/** Takes the photo's place in its folder. */
async function filmOfPhoto(
	photo: StoredPick,
	durationSec: number,
	engine: PhotoFilmer,
): Promise<StoredPick> {
	const { folder, info: size } = photo;
	const { realWidth: width, realHeight: height } = size;
	// Capped at 1, so small photos are never enlarged: 4000 by 3000 gives 0.48 and a film of 1920
	// by 1440.
	const scale = Math.min(1, longestSide / Math.max(width, height));
	const clip = newTimelineItem({
		clipId: "photo",
		label: "",
		startSec: 0,
		fps: photoFps,
		durationSec,
		contentDurationSec: longestPhotoSec,
		isImage: true,
		imageSourcePath: photo.path,
		sourceWidth: width,
		sourceHeight: height,
	});
	const film = {
		...emptyProject,
		videoClips: [clip],
		canvasWidth: width,
		canvasHeight: height,
	};
	const path = videoFileOf(folder);
	await engine.saveFilm(
		filmOf(film, new ItemFiles(folder)),
		{
			outputPath: localBase + path,
			width: Math.round(width * scale),
			height: Math.round(height * scale),
			fps: photoFps,
			bitrate: 0,
			audioBitrate: 128_000,
			muted: true,
		},
		{ signal: new AbortController().signal, onProgress: () => {} },
	);
	const info = await measureVideo(path, engine);
	await saveVideoInfo(info, infoJsonPathIn(folder));
	// Comes last: if saving or measuring throws, the photo is still there.
	await deleteLocalFile(photo.path);
	return { ...photo, path, isImage: false, info };
}
