import type { Film } from "../../../../engine/render/pictureOfFilm.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import { timelineTotalDuration } from "../timeline/tracks/timelineLength.ts";
import { buildCompositorStack } from "./buildCompositorStack.ts";
import { buildEditDecisionList } from "./buildEditDecisionList.ts";
import type { ItemFiles } from "./itemFiles.ts";

/** A project as the engine draws it, all at once. Load its `files` before. */
export function filmOf(project: ProjectState, files: ItemFiles): Film {
	const { videoClips, videoOverlayClips } = project;
	const { canvasWidth = 0, canvasHeight = 0 } = project;
	return {
		edl: buildEditDecisionList(project, files),
		tracks: buildCompositorStack(project, files),
		durationSec: timelineTotalDuration(project),
		canvas: {
			width: Math.round(canvasWidth),
			height: Math.round(canvasHeight),
		},
		faceBlur: new Map(
			videoClips.flatMap((clip) => {
				const blur = files.faceBlur(clip);
				return blur ? [[clip.clipId, blur]] : [];
			}),
		),
		steadying: new Map(
			[...videoClips, ...videoOverlayClips].flatMap((item) => {
				const steadying = files.steadying(item);
				return steadying ? [[files.mediaPath(item), steadying]] : [];
			}),
		),
	};
}
