/*
 * Turns the active video, text and sticker tracks into layers, from the lowest to the topmost.
 * They share overlayOf for box and look, and then add their own content, crop and face blur. Texts
 * carry their animation, while videos and stickers ask the moment for a picture under their
 * track's id.
 */
import type {
	StickerTrack,
	TextTrack,
	VideoOverlayTrack,
} from "../../protocol/stack.ts";
import type { OverlayLayer, TextLayer } from "../framePlan.ts";
import { cropOf, wholePicture } from "../placement.ts";
import { sourceOffsetAt } from "../timeMap.ts";
import { facesAt } from "./facesAt.ts";
import { beforeCutSec, type Moment } from "./moment.ts";

/** Videos and pictures lie under texts and stickers, each in the stack's order. */
export function planOverlays(moment: Moment): OverlayLayer[] {
	const media: OverlayLayer[] = [];
	const words: OverlayLayer[] = [];
	for (const track of moment.active) {
		if (track.type === "video_overlay") media.push(videoOverlay(track, moment));
		else if (track.type === "text") {
			const content = textOf(track, moment);
			if (content) words.push({ ...overlayOf(track, moment), content });
		} else if (track.type === "sticker") {
			// A resolved sticker wins over a media path and also decides the layer: with it the
			// track lies among the words, without it among the media. With neither path there is
			// nothing to draw.
			const path = track.resolvedStickerPath || track.mediaOverlayPath;
			if (!path) continue;
			const layers = track.resolvedStickerPath ? words : media;
			const played = moment.now - track.startSec;
			const overlay = overlayOf(track, moment);
			// Stickers have neither speed nor trim, so the time played is also the time in their
			// source.
			const faceBlur = facesAt(track.faceBlur, played, played);
			layers.push({
				...overlay,
				content: moment.picture(track.trackId, path, played),
				look: { ...overlay.look, faceBlur },
				crop: cropOf(track),
			});
		}
	}
	return [...media, ...words];
}

function videoOverlay(track: VideoOverlayTrack, moment: Moment): OverlayLayer {
	const played = moment.now - track.startSec;
	const from = track.overlayTrimStartSec;
	// The end in the source follows from the track's whole length and speed. The cap below stays
	// just before it, but not before the trimmed start.
	const end = from + sourceOffsetAt(track, track.endSec - track.startSec);
	const sourceSec = Math.min(
		from + sourceOffsetAt(track, played),
		Math.max(from, end - beforeCutSec),
	);
	const overlay = overlayOf(track, moment);
	// The spread comes first so that the crop and look set here replace the uncropped default of
	// overlayOf.
	return {
		...overlay,
		content: moment.picture(track.trackId, track.mediaOverlayPath, sourceSec),
		look: {
			...overlay.look,
			chromaKey: track.chromaKey,
			faceBlur: facesAt(track.faceBlur, played, sourceSec),
		},
		crop: cropOf(track),
	};
}

/** The words of a text; undefined while its animation is on its way to the project. */
export function textOf(
	track: TextTrack,
	{ project, now }: Moment,
): TextLayer | undefined {
	if (!track.lottieJsonContent) return undefined;
	// planAhead also calls this for texts that have not begun, and then the time is negative: -0.7
	// for a start at 1 seen from 0.3.
	return {
		kind: "text",
		key: track.trackId,
		timeSec: now - track.startSec,
		text: {
			animationJson: track.lottieJsonContent,
			words: track.customText,
			wordTimes: track.wordTimes,
			fontFamily: track.fontFamily,
			fontPath: track.fontPath,
			fallbackFonts: project.fallbackFonts,
			loop: false,
		},
	};
}

function overlayOf(
	track: TextTrack | StickerTrack | VideoOverlayTrack,
	moment: Moment,
): Omit<OverlayLayer, "content"> {
	const values = moment.keyframed(track);
	// An empty id belongs to no one. Without the check below, animations with an empty target
	// would attach to each overlay without an id.
	const { overlayId } = track;
	return {
		id: track.trackId,
		box: {
			posX: values.posX ?? track.posX,
			posY: values.posY ?? track.posY,
			sizeW: values.sizeW ?? track.sizeW,
			sizeH: values.sizeH ?? track.sizeH,
			rotation: values.rotation ?? track.rotation,
		},
		crop: wholePicture,
		look: moment.look(
			track,
			(animation) =>
				overlayId !== "" && animation.targetOverlayId === overlayId,
		),
	};
}
