import {
	newTimelineItem,
	type OverlayPlacement,
} from "../../../project/timelineItem.ts";
import { effectContents } from "../sync/effectContents.ts";
import { firstFreeTrackRow } from "../timeline/lanes.ts";
import { roundToPixel } from "../timeline/snapping.ts";
import type { OpenProject } from "./openProject.ts";

export interface NewText {
	/** The animation that shows the words. */
	lottieAssetPath: string;
	customText: string;
	fontFamily?: string;
	/** What the timeline shows when there are no words. */
	label: string;
	/** In the middle of the canvas unless given. */
	box?: OverlayPlacement;
}

const textSec = 3;
const boxWidth = 0.5;

/** Adds an animated text at the playhead and selects it; gives its id. */
export async function addText(
	session: OpenProject,
	{ label, box, ...text }: NewText,
): Promise<string> {
	const { playheadSec, pixelsPerSecond } = session.view;
	const startSec = roundToPixel(playheadSec, pixelsPerSecond);
	await effectContents.load([text.lottieAssetPath]);
	const clipId = session.takeId("overlay");
	const { canvasWidth = 0, canvasHeight = 0 } = session.project.value;
	const aspect = animationAspect(effectContents.text(text.lottieAssetPath));
	const item = newTimelineItem({
		clipId,
		overlayId: clipId,
		label: text.customText.trim() || label,
		...{ startSec, durationSec: textSec, contentDurationSec: 3600, fps: 0 },
		...text,
		box: box ?? middleBox(aspect, canvasWidth, canvasHeight),
	});
	const synced = session.edit(`text overlay ${clipId}`, (project) => {
		const { textClips } = project;
		const rowIndex = firstFreeTrackRow(textClips, startSec, startSec + textSec);
		return { ...project, textClips: [...textClips, { ...item, rowIndex }] };
	});
	session.selectTimelineItem(clipId);
	await synced;
	return clipId;
}

/** Width by height of an animation; none when it does not tell. */
function animationAspect(json: string): number | undefined {
	try {
		const { w, h } = JSON.parse(json);
		return w / h > 0 ? w / h : undefined;
	} catch {
		return undefined;
	}
}

function middleBox(
	aspect: number | undefined,
	canvasWidth: number,
	canvasHeight: number,
): OverlayPlacement {
	const sizeH =
		aspect && canvasHeight
			? (boxWidth * canvasWidth) / aspect / canvasHeight
			: boxWidth;
	return {
		posX: (1 - boxWidth) / 2,
		posY: (1 - sizeH) / 2,
		sizeW: boxWidth,
		sizeH,
		rotation: 0,
	};
}
