import { pictureFile } from "../../../engine/media/pictures/pictureFile.ts";
import { faceBlur } from "../../../engine/photo/retouch/face/faceBlur.ts";
import { sourceOffsetAt } from "../../../engine/render/timeMap.ts";
import { wholeSound } from "../../editor/video/media/voiceEffects.ts";
import { filmOf } from "../../editor/video/sync/filmOf.ts";
import { ItemFiles } from "../../editor/video/sync/itemFiles.ts";
import {
	turnsForFaces,
	withFacesHiddenAsOn,
} from "../../editor/video/timeline/goesAlong/hiddenFaces.ts";
import {
	reachingSpeedSegments,
	usedSourceSeconds,
} from "../../editor/video/timeline/times/clipSpeed.ts";
import { cutSound } from "../../media/ffmpeg/audioJobs.ts";
import type { CompositorController } from "../../native/compositorController.ts";
import {
	localBase,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { faceBlurConfigOf } from "../../project/clips/faceBlurConfig.ts";
import {
	emptyProject,
	type ProjectState,
} from "../../project/projectDocument.ts";
import {
	identityTransform,
	newTimelineItem,
	type TimelineItem,
} from "../../project/timelineItem.ts";
import type { SentMedia } from "./givenFilm.ts";
import { heardParts } from "./heardParts.ts";

/*
 * What stays in a template leaves the phone as it is seen and heard, and nothing more of it:
 * other people get no second and no side that was cut off, no word that nobody hears, no face
 * that was blurred, and no notes of the camera.
 */

export type SavingEngine = Pick<
	CompositorController,
	"saveFilm" | "pictureAt" | "pictureOf"
>;

interface Control {
	signal: AbortSignal;
	onProgress: (share: number) => void;
}

const longestSide = 1920;

/** The whole film, as small as `settings` say. */
export async function saveFilm(
	engine: SavingEngine,
	projectFolder: string,
	film: ProjectState,
	settings: Parameters<SavingEngine["saveFilm"]>[1],
	control: Control,
): Promise<void> {
	const files = new ItemFiles(projectFolder);
	await files.load(film);
	await engine.saveFilm(filmOf(film, files), settings, control);
}

/** What the film shows at a moment. */
export async function pictureOfFilm(
	engine: SavingEngine,
	projectFolder: string,
	film: ProjectState,
	atSec: number,
): Promise<ImageBitmap> {
	const files = new ItemFiles(projectFolder);
	await files.load(film);
	return engine.pictureOf(filmOf(film, files), atSec);
}

/** What the crop of an item leaves, as fractions of the whole picture. */
function cropOf({ canvasTransform }: TimelineItem) {
	const { cropLeft, cropTop, cropRight, cropBottom } = canvasTransform;
	return {
		crop: { cropLeft, cropTop, cropRight, cropBottom },
		width: cropRight - cropLeft,
		height: cropBottom - cropTop,
	};
}

/** The used part of a clip or a video over the film, at its own speed and in its own shape. */
export async function saveSeenClip(
	engine: SavingEngine,
	projectFolder: string,
	{ item, isHeard }: Pick<SentMedia, "item" | "isHeard">,
	to: string,
	control: Control,
): Promise<void> {
	const { sourceWidth, sourceHeight } = item;
	const { crop, ...share } = cropOf(item);
	const canvasWidth = sourceWidth * share.width;
	const canvasHeight = sourceHeight * share.height;
	const scale = Math.min(1, longestSide / Math.max(canvasWidth, canvasHeight));
	const plain = newTimelineItem({
		clipId: item.clipId,
		label: "",
		startSec: 0,
		fps: item.fps,
		durationSec: usedSourceSeconds(item),
		trimStartSec: item.trimStartSec,
		contentDurationSec: item.contentDurationSec,
		contentOffsetSec: item.contentOffsetSec,
		isImage: item.isImage,
		imageSourcePath: item.imageSourcePath,
		sourceWidth,
		sourceHeight,
		activeVersion: item.activeVersion,
		faceBlurConfig: item.faceBlurConfig && {
			...item.faceBlurConfig,
			// It isn't turned here.
			turns: turnsForFaces(item) || undefined,
		},
		canvasTransform: { ...identityTransform, ...crop },
	});
	// It plays at its own speed, and nobody is seen who is hidden in a part of it.
	const clip = withFacesHiddenAsOn(item, plain);
	const playing = { ...item, speedSegments: reachingSpeedSegments(item) };
	const spokenAt = (sec: number) => sourceOffsetAt(playing, sec);
	const path = new ItemFiles(projectFolder).mediaPath(clip);
	// Only what is heard of its sound, in place of the clip's own.
	const sounds = (isHeard ? heardParts(item) : []).map(([fromSec, toSec], at) =>
		newTimelineItem({
			clipId: `audio_${at}`,
			label: "",
			fps: 0,
			startSec: spokenAt(fromSec),
			durationSec: spokenAt(toSec) - spokenAt(fromSec),
			trimStartSec: item.trimStartSec + spokenAt(fromSec),
			contentOffsetSec: item.contentOffsetSec,
			contentDurationSec: item.contentDurationSec,
			audioFilePath: path,
		}),
	);
	const film = {
		...emptyProject,
		videoClips: [{ ...clip, audioVolume: 0 }],
		audioClips: sounds,
		canvasWidth,
		canvasHeight,
	};
	const settings = {
		outputPath: localBase + to,
		width: Math.round(canvasWidth * scale),
		height: Math.round(canvasHeight * scale),
		fps: Math.min(60, Math.round(item.fps) || 30),
		bitrate: 0,
		audioBitrate: 128_000,
		muted: !isHeard,
	};
	await saveFilm(engine, projectFolder, film, settings, control);
}

/** A picture over the film, with what is see-through in it. */
export async function saveSeenPicture(
	engine: SavingEngine,
	path: string,
	item: TimelineItem,
	to: string,
): Promise<void> {
	const { crop, ...share } = cropOf(item);
	const mostPixels = (1920 * 1080) / (share.width * share.height);
	const plain = await engine.pictureAt(path, 0, mostPixels);
	const whole = await withFacesHidden(plain, item);
	const seen = await createImageBitmap(
		whole,
		Math.round(whole.width * crop.cropLeft),
		Math.round(whole.height * crop.cropTop),
		Math.max(1, Math.round(whole.width * share.width)),
		Math.max(1, Math.round(whole.height * share.height)),
	);
	whole.close();
	await writeLocalFile(to, await pictureFile(seen, "image/png"));
}

async function withFacesHidden(
	picture: ImageBitmap,
	item: TimelineItem,
): Promise<ImageBitmap> {
	const { blurRadius, targetFaces } = faceBlurConfigOf(item) ?? {};
	if (!blurRadius || !targetFaces?.length) return picture;
	const faces = targetFaces.map(({ cx, cy, w, h }) => ({
		...{ x: cx - w / 2, y: cy - h / 2 },
		...{ width: w, height: h },
	}));
	const hidden = { faces, value: blurRadius };
	const changed = await faceBlur(picture, hidden, openLocalFile, false);
	picture.close();
	return changed;
}

/** The used part of a sound with its voice effect, which has to be there as a whole. */
export async function saveHeardSound(
	projectFolder: string,
	sound: TimelineItem,
	to: string,
	signal: AbortSignal,
): Promise<void> {
	const isCut = await cutSound({
		input: localBase + wholeSound(sound, projectFolder),
		output: localBase + to,
		fromSec: sound.contentOffsetSec + sound.trimStartSec,
		durationSec: sound.durationSec,
		heard: heardParts(sound),
		signal,
	});
	signal.throwIfAborted();
	if (!isCut) throw new Error(`${sound.clipId} could not be cut`);
}
