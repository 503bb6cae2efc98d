import { pickMedia } from "../../../media/gallery/pickMedia.ts";
import { processPicked } from "../../jobs/processPicked.tsx";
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
		if (picked)
			await processPicked(() => session.replaceItemMedia(item.clipId, picked));
	},
};
