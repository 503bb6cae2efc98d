import { appStrings } from "../../../l10n/appStrings.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { showOverlayPanel } from "../../../ui/overlay/overlayPanel.ts";
import {
	clipSpace,
	croppedSourceAspect,
	restScales,
} from "../timeline/canvas/clipPlacement.ts";
import type { EditorSession } from "./editorSession.ts";

/** Where one of these clips leaves a part of the film black, people look for a way to fill it. */
export function tellOfBars(
	{ canvasWidth = 1, canvasHeight = 1, videoClips }: ProjectState,
	clips: readonly TimelineItem[] = videoClips,
): boolean {
	const leavesBars = clips.some((clip) => {
		const aspect = croppedSourceAspect(clip);
		const space = clipSpace(canvasWidth, canvasHeight, aspect);
		const { rotation, scale } = clip.canvasTransform;
		const { fit, fill } = restScales(space, rotation);
		return Math.abs(scale - fit) < 0.01 && fill > 1.05 * fit;
	});
	if (leavesBars)
		showOverlayPanel(appStrings.doubleTapToFill, {
			id: "fill",
			displayTime: 3000,
			offset: 56,
		});
	return leavesBars;
}

/** Tells it once to whoever touches such a clip. */
export function tellOfBarsOnce({
	selectedId,
	project,
}: Pick<EditorSession, "selectedId" | "project">): () => void {
	const stop = selectedId.listen(() => {
		const { videoClips } = project.value;
		const clip = videoClips.find(({ clipId }) => clipId === selectedId.value);
		if (clip && tellOfBars(project.value, [clip])) stop();
	});
	return stop;
}
