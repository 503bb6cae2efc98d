import { evenSide } from "../../../../engine/protocol/evenSide.ts";
import {
	fitToPixelBudget,
	processingPixelBudget,
} from "../../../project/clips/videoInfo.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import { withMainTrack } from "../timeline/tracks/mainTrack.ts";

/**
 * A stored state as the editor uses it. Older projects may have gaps between their
 * clips and no canvas size.
 */
export function restoredState(stored: ProjectState): ProjectState {
	const project = withMainTrack(stored, stored.videoClips);
	const first = stored.videoClips[0];
	if (stored.canvasWidth && stored.canvasHeight) return project;
	if (!first?.sourceWidth || !first.sourceHeight) return project;
	const canvas = fitToPixelBudget(
		{ width: first.sourceWidth, height: first.sourceHeight },
		processingPixelBudget(),
	);
	return {
		...project,
		canvasWidth: evenSide(canvas.width, Math.floor),
		canvasHeight: evenSide(canvas.height, Math.floor),
	};
}
