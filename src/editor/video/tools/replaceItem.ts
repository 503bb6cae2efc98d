import { pickMedia } from "../../../media/gallery/pickMedia.ts";
import { findItem } from "../../../project/projectDocument.ts";
import { processPicked } from "../../jobs/processPicked.tsx";
import { areAllHidden } from "../faces/faceChoice.ts";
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
		// Only they know whom they want to hide now; until then it is everybody.
		const isAsked = areAllHidden(findItem(session.project.value, clipId)?.item);
		if (!isAsked || session.toolbox.open.value) return;
		session.selectTimelineItem(clipId);
		session.toolbox.toggle(faceBlur);
	},
};
