import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { facesIn, glancePixels } from "../../../faces/facesIn.ts";
import { pictureInSight } from "../../clipJobs/byPhone/pictureInSight.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import {
	clipSpace,
	croppedSourceAspect,
} from "../../timeline/canvas/clipPlacement.ts";
import { wordsOffFaces } from "../../timeline/canvas/wordsOffFaces.ts";
import { videoClipAtTime } from "../../timeline/tracks/mainTrack.ts";

/** How high new words stand so that they leave the faces free that are seen at the playhead. */
export async function heightOffFaces(
	session: EditorSession,
	text: TimelineItem,
): Promise<number> {
	const {
		canvasWidth = 1,
		canvasHeight = 1,
		videoClips,
	} = session.project.value;
	const { playhead } = session.playback;
	const clip = videoClipAtTime(videoClips, playhead.value);
	if (!clip) return text.box.posY;
	const facesOf = async () => {
		const faces = await facesIn(pictureInSight(session, clip, glancePixels));
		const aspect = croppedSourceAspect(clip);
		const space = clipSpace(canvasWidth, canvasHeight, aspect);
		const [wide, high] = [space.clipWidth, space.clipHeight];
		// It may leave bars at its sides.
		return faces.map(({ x, y, width, height }) => ({
			x: 0.5 + (x - 0.5) * wide,
			y: 0.5 + (y - 0.5) * high,
			width: width * wide,
			height: height * high,
		}));
	};
	const film = { videoClips: [clip], videoOverlayClips: [], textClips: [text] };
	const { textClips } = await wordsOffFaces(film, facesOf);
	return textClips[0]?.box.posY ?? text.box.posY;
}
