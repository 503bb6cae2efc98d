import { effectContents } from "../../src/editor/looks/effectContents.ts";
import { addMediaOverlay } from "../../src/editor/video/session/addMedia.ts";
import { createVideoProject } from "../../src/editor/video/session/createVideoProject.ts";
import { EditorSession } from "../../src/editor/video/session/editorSession.ts";
import { withMainTrack } from "../../src/editor/video/timeline/tracks/mainTrack.ts";
import type { CompositorController } from "../../src/native/compositorController.ts";
import {
	activeCompositorEngine,
	setActiveCompositorEngine,
} from "../../src/native/compositorEngine.ts";
import {
	loadLocalFiles,
	localBase,
	openLocalFile,
} from "../../src/platform/files/localFiles.ts";
import { deleteProjectFolder } from "../../src/project/folders/projectFolders.ts";
import type { ProjectState } from "../../src/project/projectDocument.ts";
import {
	identityTransform,
	newTimelineItem,
	type TimelineItem,
} from "../../src/project/timelineItem.ts";
import type {
	Adjustment,
	Film,
	Inset,
	Look,
	Shot,
	Sticker,
	Words,
} from "./films.ts";
import { waitForLooks } from "./waitForLooks.ts";

const fps = 30;
const editorAssets = "packages/gui_editor_video/assets";

/** Edits a film in the editor's own session, exports it, and gives its bytes. */
export async function makeFilm(film: Film): Promise<Uint8Array> {
	await loadLocalFiles();
	if (!activeCompositorEngine()) setActiveCompositorEngine();
	const engine = activeCompositorEngine() as CompositorController;
	await engine.initialize();
	const projectFolder = await createVideoProject(
		await Promise.all(film.shots.map(({ photo }) => photoFile(photo))),
		engine,
	);
	const session = await EditorSession.open(projectFolder, engine);
	const [width, height] = film.size;
	for (const { photo } of film.insets ?? [])
		await addMediaOverlay(session, await photoFile(photo));
	await effectContents.load(
		(film.texts ?? []).map(({ style }) => textStyle(style)),
	);
	await session.edit("film", (project) => edited(project, film));
	await waitForLooks(session);

	const outputPath = `${projectFolder}proc/film.mp4`;
	await engine.startCompositorExport({
		...{ outputPath: localBase + outputPath, width, height, fps },
		...{
			bitrate: width * height * (film.bitsPerPixel ?? 2.4),
			audioBitrate: 0,
			muted: true,
		},
	});
	const file = await openLocalFile(outputPath);
	const bytes = new Uint8Array(await file.arrayBuffer());
	await session.close();
	await deleteProjectFolder(projectFolder);
	return bytes;
}

async function photoFile(photo: string): Promise<File> {
	const response = await fetch(`/photos/${photo}.jpg`);
	return new File([await response.blob()], `${photo}.jpg`);
}

function edited(project: ProjectState, film: Film): ProjectState {
	const [canvasWidth, canvasHeight] = film.size;
	const clips = project.videoClips.map((clip, at) =>
		moved(clip, film.shots[at] as Shot, canvasWidth / canvasHeight),
	);
	const end = lengthOf(film);
	return {
		...withMainTrack(project, clips),
		...{ canvasWidth, canvasHeight },
		textClips: [
			...(film.texts ?? []).map(textItem),
			...(film.stickers ?? []).map((sticker, at) =>
				stickerItem(sticker, at, canvasWidth / canvasHeight),
			),
		],
		filterClips: [
			...(film.filters ?? []).map((look, at) =>
				lookItem(
					look,
					end,
					`filter_${at}`,
					`packages/gui_editor/assets/filters/${look.name}.cube`,
				),
			),
			...(film.adjustments ?? []).map(adjustmentItem),
		],
		effectClips: (film.effects ?? []).map((look, at) =>
			lookItem(
				look,
				end,
				`effect_${at}`,
				`${editorAssets}/effects/glsl/${look.name}.glsl`,
			),
		),
		videoOverlayClips: project.videoOverlayClips.map((item, at) =>
			placed(item, film.insets?.[at] as Inset, at, canvasWidth / canvasHeight),
		),
	};
}

/** A photo that fills the canvas while the look at it wanders. */
function moved(
	clip: TimelineItem,
	shot: Shot,
	canvasAspect: number,
): TimelineItem {
	const aspect = clip.sourceWidth / clip.sourceHeight;
	const cover = Math.max(aspect / canvasAspect, canvasAspect / aspect);
	const at = ([x, y, zoom]: Shot["from"]) => {
		const scale = cover * zoom;
		// The photo's sides in canvas sides; it never leaves an edge bare.
		const width = scale * Math.min(1, aspect / canvasAspect);
		const height = scale * Math.min(1, canvasAspect / aspect);
		const offset = (point: number, side: number) => {
			const room = Math.max(0, (side - 1) / 2);
			return Math.min(room, Math.max(-room, (0.5 - point) * side));
		};
		return {
			canvasScale: scale,
			canvasPosX: offset(x, width),
			canvasPosY: offset(y, height),
		};
	};
	const [from, to] = [at(shot.from), at(shot.to)];
	const keys = ["canvasScale", "canvasPosX", "canvasPosY"] as const;
	const [transition, transitionSec = 0] = shot.transition ?? [];
	return {
		...clip,
		durationSec: shot.seconds,
		canvasTransform: {
			...identityTransform,
			positionX: from.canvasPosX,
			positionY: from.canvasPosY,
			scale: from.canvasScale,
		},
		keyframeTimes: [0, shot.seconds],
		keyframes: Object.fromEntries(
			keys.map((key) => [
				key,
				[
					{ t: 0, v: from[key], e: "easeOutSine" },
					{ t: shot.seconds, v: to[key] },
				],
			]),
		),
		transition: transition
			? {
					shaderPath: `${editorAssets}/video_transitions/glsl/${transition}.glsl`,
					durationSec: transitionSec,
					uniforms: { uSoftness: 0.05 },
				}
			: undefined,
	};
}

const animation = (name: string) =>
	`${editorAssets}/animations/glsl/${name}.glsl`;

const textStyle = (style: string) =>
	`${editorAssets}/lottie_texts/${style}.json`;

function textItem(text: Words, at: number): TimelineItem {
	const [x, y, width] = text.at;
	const height = width / 2;
	return newTimelineItem({
		clipId: `overlay_${100 + at}`,
		overlayId: `overlay_${100 + at}`,
		label: text.words,
		startSec: text.startSec,
		durationSec: text.endSec - text.startSec,
		contentDurationSec: 3600,
		fps: 0,
		lottieAssetPath: textStyle(text.style),
		customText: text.words,
		box: {
			posX: x - width / 2,
			posY: y - height / 2,
			sizeW: width,
			sizeH: height,
			rotation: 0,
		},
		animationEndFilePath: animation("fade"),
		animationEndDurationSec: 0.4,
	});
}

/** Whatever lasts longer than the shots would leave a black end. */
function lengthOf({ shots }: Film): number {
	return shots.reduce(
		(seconds, shot) => seconds + shot.seconds - (shot.transition?.[1] ?? 0),
		0,
	);
}

function stickerItem(
	sticker: Sticker,
	at: number,
	canvasAspect: number,
): TimelineItem {
	const [x, y, width, degrees] = sticker.at;
	const height = width * canvasAspect;
	return newTimelineItem({
		clipId: `overlay_${200 + at}`,
		overlayId: `overlay_${200 + at}`,
		label: sticker.name,
		startSec: sticker.startSec,
		durationSec: sticker.endSec - sticker.startSec,
		contentDurationSec: 3600,
		fps: 0,
		stickerAssetPath: `${editorAssets}/stickers/${sticker.name}.svg`,
		rowIndex: at,
		box: {
			...{ posX: x - width / 2, posY: y - height / 2 },
			...{ sizeW: width, sizeH: height },
			rotation: (degrees * Math.PI) / 180,
		},
		animationStartFilePath: animation(sticker.animation),
		animationStartDurationSec: 0.6,
		animationEndFilePath: animation("fade"),
		animationEndDurationSec: 0.3,
	});
}

function adjustmentItem(
	{ startSec, endSec, values }: Adjustment,
	at: number,
): TimelineItem {
	return newTimelineItem({
		clipId: `filter_${100 + at}`,
		label: "Tune",
		startSec,
		durationSec: endSec - startSec,
		contentDurationSec: 3600,
		fps: 0,
		tuneValues: values,
	});
}

function lookItem(
	{ name, startSec = 0, endSec = Number.POSITIVE_INFINITY, intensity }: Look,
	filmEnd: number,
	clipId: string,
	effectFilePath: string,
): TimelineItem {
	return newTimelineItem({
		clipId,
		label: name,
		startSec,
		durationSec: Math.min(endSec, filmEnd) - startSec,
		contentDurationSec: 3600,
		fps: 0,
		effectFilePath,
		filterIntensity: intensity ?? 100,
	});
}

function placed(
	item: TimelineItem,
	inset: Inset,
	at: number,
	canvasAspect: number,
): TimelineItem {
	const [x, y, sizeW, degrees] = inset.at;
	const sizeH = (sizeW * canvasAspect * item.sourceHeight) / item.sourceWidth;
	return {
		...item,
		startSec: inset.startSec,
		durationSec: inset.endSec - inset.startSec,
		rowIndex: at,
		box: {
			...{ posX: x - sizeW / 2, posY: y - sizeH / 2 },
			...{ sizeW, sizeH, rotation: (degrees * Math.PI) / 180 },
		},
		animationStartFilePath: inset.animation && animation(inset.animation),
		animationStartDurationSec: 0.6,
	};
}
