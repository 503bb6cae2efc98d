import { pickMedia } from "../../../media/gallery/pickMedia.ts";
import { areAllHidden } from "../../../project/clips/faceBlurConfig.ts";
import { findItem } from "../../../project/projectDocument.ts";
import { processPicked } from "../../jobs/processPicked.tsx";
import { isItemAt } from "../timeline/tracks/isItemAt.ts";
import { faceBlur } from "./faceBlur.tsx";
import type { ActionTool } from "./tool.ts";

/** Shows other media in the selected clip or overlay; its place stays. */
export const replaceItem: ActionTool = {
	name: "replaceItem",
	icon: "replaceItem",
	run: async (session) => {
		const item = session.selectedItem;
		if (!item) return;
		const isOverlay = item.mediaOverlayPath !== undefined;
		const overlayKind = item.isVideoOverlay ? "video/*" : "image/*";
		const [picked] = await pickMedia(isOverlay ? overlayKind : undefined);
		if (!picked) return;
		const { clipId } = item;
		await processPicked(() => session.replaceItemMedia(clipId, picked));
		const { project, playback, selectedId, toolbox } = session;
		const replaced = findItem(project.value, clipId)?.item;
		if (!replaced || toolbox.open.value) return;
		// A shorter video may have ended before the playhead.
		const isWaiting = selectedId.value === clipId && !playback.isPlaying.value;
		if (isWaiting && !isItemAt(replaced, playback.playhead.value))
			await session.seekToItem(clipId);
		// Only they know whom they want to hide now; until then it is everybody.
		if (!areAllHidden(replaced)) return;
		session.selectTimelineItem(clipId);
		toolbox.toggle(faceBlur);
	},
};
