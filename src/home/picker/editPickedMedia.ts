import { pickMedia } from "../../media/gallery/pickMedia.ts";
import { canEditFilms, howToEditFilms } from "../../native/filmSupport.ts";
import type { Feature } from "../../project/feature.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { processUi } from "../../ui/process/processUi.ts";

/**
 * From a tap to the open editor: the user chooses videos and photos to work on. A tool
 * can be open from the start.
 */
export async function editPickedMedia(firstTool?: Feature): Promise<void> {
	if (!canEditFilms()) return showErrorToast(howToEditFilms());
	const opener = import("./openEditorWith.ts");
	opener.then(
		({ prepareEditor }) => prepareEditor(),
		() => {},
	);
	const picked = await pickMedia("video/*,image/*", { several: true });
	if (!picked.length) return;
	const loaded = await processUi(() => opener);
	await loaded?.processPicked(() => loaded.openEditorWith(picked, firstTool));
}
