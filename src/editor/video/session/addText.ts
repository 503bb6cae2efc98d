import type { ProjectState } from "../../../project/projectDocument.ts";
import {
	newTimelineItem,
	type OverlayPlacement,
} from "../../../project/timelineItem.ts";
import { effectContents } from "../../looks/effectContents.ts";
import type { OpenProject } from "../film/openProject.ts";
import { animationAspect } from "../timeline/canvas/animationAspect.ts";
import { besideOthers } from "../timeline/canvas/besideOthers.ts";
import { defaultOverlayBoxSize } from "../timeline/canvas/overlayBoxSize.ts";
import { firstFreeTrackRow } from "../timeline/tracks/lanes.ts";
import { overlayStartSec } from "../timeline/tracks/overlayStart.ts";

export interface NewText {
	/** The animation that shows the words. */
	lottieAssetPath: string;
	customText: string;
	fontFamily?: string;
	/** What the timeline shows when there are no words. */
	label: string;
	/** In the middle of the canvas unless given, or beside what lies there. */
	box?: OverlayPlacement;
}

/** The label of a text without words. */
export const wordless = "Text";
export const textSec = 3;
const boxWidth = 0.5;

/** Adds an animated text at the playhead and selects it; gives its id. */
export async function addText(
	session: OpenProject,
	text: NewText,
): Promise<string> {
	await effectContents.load([text.lottieAssetPath]);
	const clipId = session.takeId("overlay");
	const synced = session.edit(`text overlay ${clipId}`, (project) =>
		withText(session, project, clipId, text),
	);
	session.selectTimelineItem(clipId);
	await synced;
	return clipId;
}

/** The project with a text at the playhead, whose animation has been loaded. */
export function withText(
	session: OpenProject,
	project: ProjectState,
	clipId: string,
	{ label, box, ...text }: NewText,
): ProjectState {
	const startSec = overlayStartSec(session.view, project, textSec);
	const { textClips } = project;
	const span = [startSec, startSec + textSec] as const;
	const aspect = animationAspect(effectContents.text(text.lottieAssetPath));
	const item = newTimelineItem({
		clipId,
		overlayId: clipId,
		label: text.customText.trim() || label,
		startSec,
		durationSec: textSec,
		contentDurationSec: 3600,
		fps: 0,
		...text,
		box: box ?? besideOthers(middleBox(aspect, project), textClips, span),
		rowIndex: firstFreeTrackRow(textClips, ...span),
	});
	return { ...project, textClips: [...textClips, item] };
}

function middleBox(
	aspect: number | undefined,
	project: ProjectState,
): OverlayPlacement {
	const size = defaultOverlayBoxSize(boxWidth, aspect, project);
	return {
		...size,
		posX: (1 - size.sizeW) / 2,
		posY: (1 - size.sizeH) / 2,
		rotation: 0,
	};
}
