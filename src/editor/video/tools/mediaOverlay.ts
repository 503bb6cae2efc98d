import { pickMedia } from "../../../media/gallery/pickMedia.ts";
import { processPicked } from "../../jobs/processPicked.tsx";
import type { ActionTool } from "./tool.ts";

/** Lays a video or photo over the film, where it can be moved and sized. */
export const mediaOverlay: ActionTool = {
	name: "videoOverlay",
	icon: "mediaOverlay",
	worksOn: ["video", "photo"],
	worksUnselected: true,
	run: async (session) => {
		const [picked] = await pickMedia();
		if (!picked) return;
		await processPicked(async () => {
			const clipId = await session.addMediaOverlay(picked);
			// Another tool may be open by then.
			if (!session.isTrying) session.selectTimelineItem(clipId);
		});
	},
};
