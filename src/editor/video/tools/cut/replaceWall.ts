import { handleProcessUiError } from "../../../../app/processUi.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { startBackdropEngine } from "../../../../native/backdropEngine.ts";
import { changePictures } from "../../clipJobs/changePictures.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import type { Backdrop } from "./backdrop.ts";

/** Gives a whole clip another background, beside the editing. */
export async function replaceWall(
	session: EditorSession,
	clipId: string,
	{ picture }: Backdrop,
): Promise<void> {
	const engine = startBackdropEngine();
	try {
		await engine.calls.setBackdrop(picture);
		await changePictures(session, {
			...{ clipId, tool: "cut", title: appStrings.cutout },
			change: (picture) => engine.calls.replaceWall(picture),
		});
	} catch (error) {
		handleProcessUiError(error);
	} finally {
		engine.end();
	}
}
