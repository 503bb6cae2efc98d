import { pickMedia } from "../../media/gallery/pickMedia.ts";
import { canEditFilms, howToEditFilms } from "../../native/filmSupport.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { processUi } from "../../ui/process/processUi.ts";

/** From a tap on a style to a film or photo of the user's in it. */
export async function startStyle(style: string): Promise<void> {
	if (!canEditFilms()) return showErrorToast(howToEditFilms());
	const opener = import("./beginStyleProject.ts");
	opener.catch(() => {});
	const [picked] = await pickMedia();
	if (!picked) return;
	const loaded = await processUi(() => opener);
	await loaded?.processPicked(() => loaded.openInStyle(picked, style));
}
