import { processUi } from "../../app/processUi.ts";
import { pickMedia } from "../../home/picker/pickMedia.ts";
import type { ActionTool } from "./tool.ts";

/** Shows other media in the selected clip or overlay; its place and length stay. */
export const replaceItem: ActionTool = {
	name: "replaceItem",
	icon: "replaceItem",
	run: async (session) => {
		const item = session.selectedItem;
		if (!item) return;
		const isPictureOverlay = item.mediaOverlayPath && !item.isVideoOverlay;
		const [picked] = await pickMedia(isPictureOverlay ? "image/*" : "video/*");
		if (picked)
			await processUi(() => session.replaceItemMedia(item.clipId, picked));
	},
};
