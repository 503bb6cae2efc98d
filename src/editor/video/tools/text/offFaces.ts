import {
	identityTransform,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { pictureStanding } from "../../../../ui/standing.ts";
import { facesIn, glancePixels } from "../../../faces/facesIn.ts";
import { pictureInSight } from "../../clipJobs/byPhone/pictureInSight.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import {
	clipSpace,
	croppedSourceAspect,
	turnedSize,
} from "../../timeline/canvas/clipPlacement.ts";
import { standingOf } from "../../timeline/canvas/clipStanding.ts";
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
	const { positionX, positionY, scale, rotation } = clip.canvasTransform;
	const facesOf = async () => {
		const faces = await facesIn(shownPart(session, clip));
		const aspect = croppedSourceAspect(clip);
		const space = clipSpace(canvasWidth, canvasHeight, aspect);
		const [wide, high] = turnedSize(space, rotation);
		// It may leave bars at its sides.
		return faces.map(({ x, y, width, height }) => ({
			x: 0.5 + (x - 0.5) * wide,
			y: 0.5 + (y - 0.5) * high,
			width: width * wide,
			height: height * high,
		}));
	};
	// What is seen of it was cropped, mirrored and turned already.
	const place = { ...identityTransform, positionX, positionY, scale };
	const film = {
		videoClips: [{ ...clip, canvasTransform: place }],
		videoOverlayClips: [],
		textClips: [text],
	};
	const { textClips } = await wordsOffFaces(film, facesOf);
	return textClips[0]?.box.posY ?? text.box.posY;
}

/** What the film shows of a clip's picture at the playhead, as it stands there. */
async function shownPart(
	session: EditorSession,
	clip: TimelineItem,
): Promise<ImageBitmap> {
	const picture = await pictureInSight(session, clip, glancePixels);
	const { width, height } = picture;
	const { cropLeft, cropTop, cropRight, cropBottom } = clip.canvasTransform;
	const part = await createImageBitmap(
		picture,
		Math.round(cropLeft * width),
		Math.round(cropTop * height),
		Math.max(1, Math.round((cropRight - cropLeft) * width)),
		Math.max(1, Math.round((cropBottom - cropTop) * height)),
	);
	picture.close();
	return pictureStanding(part, standingOf(clip));
}
