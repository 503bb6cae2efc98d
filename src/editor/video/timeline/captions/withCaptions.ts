import { areCaptions } from "../../../../project/captions.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import {
	newTimelineItem,
	type OverlayCaptionCue,
	type OverlayPlacement,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { sameMomentOn } from "../times/sameMoment.ts";
import { withoutOverlaps } from "../tracks/lanes.ts";
import { captionsInTurn } from "./captionsInTurn.ts";
import { atFoot, captionsOn, widthOnFilm } from "./captionsPlace.ts";
import { laterCaption } from "./editCaptions.ts";
import type { HeardCaption } from "./heardCaptions.ts";
import { overlayHeardIn } from "./overlayVoice.ts";
import { speakerOf } from "./speakerOf.ts";

interface NewCaptions {
	/** Of the item that holds them. */
	captionsId: string;
	/** The clip whose voice it is, or the video over the film. */
	clipId: string;
	/** In seconds of the clip's file. */
	lines: readonly HeardCaption[];
	style: string;
	/** The style's own unless chosen. */
	font?: string;
	/** Width by height of the style's animation. */
	aspect: number | undefined;
	label: string;
}

/**
 * Lays captions over a clip, in place of those that it had; nothing changes without the clip.
 * Those of a video over the film stand at its foot.
 */
export function withCaptions(
	project: ProjectState,
	{ captionsId, clipId, lines, style, font, aspect, label }: NewCaptions,
): ProjectState {
	const { videoClips, videoOverlayClips } = project;
	const isSpeaking = (clip: TimelineItem) => clip.clipId === clipId;
	const overlay = videoOverlayClips.find(isSpeaking);
	const clip = overlay ?? videoClips.find(isSpeaking);
	const captions = clip ? captionsIn(clip, lines, captionsId) : [];
	const [first, last] = [captions[0], captions.at(-1)];
	if (!clip || !first || !last) return project;
	const startSec = clip.startSec + first.offsetStartSec;
	const ends = captions.map(({ offsetEndSec }) => offsetEndSec);
	const durationSec = Math.max(...ends) - first.offsetStartSec;
	const ofSame = project.textClips.filter(
		(item) => areCaptions(item) && overlayHeardIn(item, project) === overlay,
	);
	const others = withoutCaptionsOf(project, clip);
	// They stand where the user wants the film's captions to be.
	const [known] = ofSame;
	const filmBox = captionsBox(aspect, project);
	const firstBox = overlay
		? captionsOn(overlay.box, filmBox.sizeH / filmBox.sizeW, project)
		: filmBox;
	const item = newTimelineItem({
		clipId: captionsId,
		label,
		startSec,
		durationSec,
		contentDurationSec: 3600,
		fps: 0,
		lottieAssetPath: style,
		fontFamily: font,
		captionCues: captions.map((caption) =>
			laterCaption(caption, -first.offsetStartSec),
		),
		box: known?.box ?? firstBox,
	});
	const number = Number(/\d+$/.exec(captionsId)?.[0] ?? 0);
	const texts = captionsInTurn([...others, item], project);
	return {
		...project,
		nextOverlayId: Math.max(project.nextOverlayId, number + 1),
		textClips: withoutOverlaps(others, texts),
	};
}

/** The texts of a film but for what a clip says, on the main track or over it. */
export function withoutCaptionsOf(
	project: ProjectState,
	clip: TimelineItem,
): readonly TimelineItem[] {
	const isSaid = (item: TimelineItem) =>
		areCaptions(item) && speakerOf(item, project) === clip;
	return project.textClips.some(isSaid)
		? project.textClips.filter((item) => !isSaid(item))
		: project.textClips;
}

/** What a clip shows of its file, in seconds from the clip's start. */
function captionsIn(
	clip: TimelineItem,
	lines: readonly HeardCaption[],
	captionsId: string,
): OverlayCaptionCue[] {
	const file: TimelineItem = {
		...clip,
		contentOffsetSec: 0,
		trimStartSec: 0,
		speedFactor: 1,
		speedSegments: [],
	};
	const timeOf = (sec: number) => sameMomentOn(file, clip, sec);
	const inside = (sec: number) =>
		Math.min(Math.max(timeOf(sec), 0), clip.durationSec);
	return lines
		.map((line, index) => ({
			overlayId: `${captionsId}_${index + 1}`,
			offsetStartSec: inside(line.startSec),
			offsetEndSec: inside(line.endSec),
			text: line.text,
			wordTimes: line.wordTimes.map(timeOf),
		}))
		.filter((caption) => caption.offsetStartSec < caption.offsetEndSec);
}

function captionsBox(
	aspect: number | undefined,
	{
		canvasWidth,
		canvasHeight,
	}: Pick<ProjectState, "canvasWidth" | "canvasHeight">,
): OverlayPlacement {
	const height =
		aspect && canvasWidth && canvasHeight
			? (canvasWidth * widthOnFilm) / aspect / canvasHeight
			: 0.15;
	return atFoot(Math.min(Math.max(height, 0.08), 0.25));
}
