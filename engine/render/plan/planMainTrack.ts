/*
 * Finds the clip or the pair of clips at the moment's time and turns each into a layer with a
 * source time, a placement and a look. The choice goes by the clips' offsets, which must ascend.
 * Placement and opacity come from tracks that name the clip, looked up among all tracks of the
 * project rather than the active ones, and clips without such tracks get defaults.
 */
import type { EdlClip } from "../../protocol/edl.ts";
import type {
	CanvasTransformTrack,
	ClipTransform,
	ClipValuesTrack,
} from "../../protocol/stack.ts";
import type { ClipLayer, FramePlan } from "../framePlan.ts";
import { cropOf, wholePicture } from "../placement.ts";
import { clipDuration, sourceOffsetAt } from "../timeMap.ts";
import { facesAt } from "./facesAt.ts";
import { beforeCutSec, lastMoment, type Moment } from "./moment.ts";

const fitted: ClipTransform = {
	positionX: 0,
	positionY: 0,
	scale: 1,
	rotation: 0,
	mirrored: false,
	...wholePicture,
};

/** The clip under the playhead, or the two that a transition joins. */
export function planMainTrack(
	moment: Moment,
): Pick<FramePlan, "clips" | "transition"> {
	const { clips, transitions } = moment.project.edl;
	// Where two clips overlap this finds the later one, so during a transition the index is that
	// of the incoming clip. Before the first clip it is -1, which yields no clip.
	const index = clips.findLastIndex((clip) => clip.offsetSec <= moment.now);
	const clip = clips[index];
	// Clips follow each other without gaps; rounded times must not open any.
	const isOver =
		index === clips.length - 1 &&
		clip &&
		moment.now > clip.offsetSec + clipDuration(clip) + lastMoment;
	if (!clip || isOver) return { clips: [] };

	const previous = clips[index - 1];
	const transition = transitions.find(
		(join) => join.toClipIndex === index && join.fromClipIndex === index - 1,
	);
	// Without a transition the incoming clip takes over at its start, even if the previous one
	// still overlaps it.
	if (
		!previous ||
		!transition ||
		moment.now >= previous.offsetSec + clipDuration(previous)
	)
		return { clips: [clipLayer(clip, moment)] };

	// Limited to the overlap, which the check above keeps above zero, so that the progress does
	// not lag behind when the outgoing clip ends.
	const length = Math.min(
		transition.durationSec,
		previous.offsetSec + clipDuration(previous) - clip.offsetSec,
	);
	return {
		clips: [clipLayer(previous, moment), clipLayer(clip, moment)],
		transition: {
			shaderSource: transition.shaderSource,
			progress: Math.min(1, (moment.now - clip.offsetSec) / length),
			uniforms: transition.uniforms,
		},
	};
}

function clipLayer(clip: EdlClip, moment: Moment): ClipLayer {
	const played = moment.now - clip.offsetSec;
	// The cap keeps the source short of trimEndSec, and the inner Math.max stops that cap from
	// falling before trimStartSec in a very short clip. Images have no source time to trim, so
	// they take the time played.
	const sourceSec = clip.isImage
		? played
		: Math.min(
				clip.trimStartSec + sourceOffsetAt(clip, played),
				Math.max(clip.trimStartSec, clip.trimEndSec - beforeCutSec),
			);
	return {
		clipId: clip.clipId,
		content: moment.picture(clip.clipId, clip.path, sourceSec),
		transform: transformOf(clip.clipId, moment),
		look: {
			...moment.look(
				valuesOfClip(clip.clipId, moment),
				(track) => track.clipId === clip.clipId,
			),
			faceBlur: facesAt(
				moment.project.faceBlur.get(clip.clipId),
				played,
				sourceSec,
			),
		},
	};
}

function transformOf(clipId: string, moment: Moment): ClipTransform {
	const track = moment.project.tracks.find(
		(track): track is CanvasTransformTrack =>
			track.type === "canvas_transform" && track.clipId === clipId,
	);
	if (!track) return fitted;
	const values = moment.keyframed(track);
	// Keyframes win field by field, and ?? lets a keyframed 0 count. Mirroring and crop have no
	// keyframes here.
	return {
		positionX: values.canvasPosX ?? track.canvasPosX,
		positionY: values.canvasPosY ?? track.canvasPosY,
		scale: values.canvasScale ?? track.canvasScale,
		rotation: values.canvasRotation ?? track.canvasRotation,
		mirrored: track.canvasMirrored,
		...cropOf(track),
	};
}

const valuesOfClip = (
	clipId: string,
	{ project }: Moment,
): Partial<ClipValuesTrack> =>
	project.tracks.find(
		(track): track is ClipValuesTrack =>
			track.type === "opacity" && track.clipId === clipId,
	) ?? {};
