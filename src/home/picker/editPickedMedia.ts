import { pickMedia } from "../../media/gallery/pickMedia.ts";
import { canEditFilms, howToEditFilms } from "../../native/filmSupport.ts";
import type { Feature } from "../../project/feature.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { processUi } from "../../ui/process/processUi.ts";

interface Choice {
	/** Open from the start. */
	firstTool?: Feature;
	/** What may be chosen; photos as well unless said otherwise. */
	accept?: "video/*" | "video/*,image/*";
	/** Tells whether it has opened what was chosen elsewhere. */
	openElsewhere?: (picked: readonly File[]) => boolean;
}

/** From a tap to the open editor: the user chooses videos and photos to work on. */
export async function editPickedMedia({
	firstTool,
	accept = "video/*,image/*",
	openElsewhere,
}: Choice = {}): Promise<void> {
	if (!canEditFilms()) return showErrorToast(howToEditFilms());
	const opener = import("./openEditorWith.ts");
	opener.then(
		({ prepareEditor }) => prepareEditor(),
		() => {},
	);
	const picked = await pickMedia(accept, { several: true });
	if (!picked.length || openElsewhere?.(picked)) return;
	const loaded = await processUi(() => opener);
	await loaded?.processPicked(() => loaded.openEditorWith(picked, firstTool));
}
