import { pickMedia } from "../../../../media/gallery/pickMedia.ts";
import { processUi } from "../../../../ui/process/processUi.ts";
import { addSound, replaceSound } from "../../sound/addSound.ts";
import { storeSound } from "../../sound/storeSound.ts";
import type { ActionTool } from "../tool.ts";

const sounds = ".mp3,.m4a,.wav,.aac,.ogg,.flac,.opus,.wma";

/** Lays a sound of the user's own under the film. */
export const uploadAudio: ActionTool = {
	name: "uploadAudio",
	icon: "upload",
	worksUnselected: true,
	run: async (session) => {
		const [picked] = await pickMedia(sounds);
		if (!picked) return;
		await processUi(async () => {
			const path = await storeSound(session, picked);
			const clipId = await addSound(session, path, picked.name);
			session.selectTimelineItem(clipId);
		});
	},
};

/** Puts another sound in the place of the selected one. */
export const replaceAudio: ActionTool = {
	name: "replaceItem",
	icon: "replaceItem",
	run: async (session) => {
		const clipId = session.selectedId.value;
		const [picked] = await pickMedia(sounds);
		if (!picked || clipId === undefined) return;
		await processUi(async () => {
			const path = await storeSound(session, picked);
			await replaceSound(session, clipId, path, picked.name);
		});
	},
};
