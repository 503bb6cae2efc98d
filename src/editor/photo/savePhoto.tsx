import { showSheet } from "../../ui/overlay/dialogs.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { FinishedPhoto } from "./FinishedPhoto.tsx";
import type { PhotoSession } from "./session/photoSession.ts";

/** Works the photo out as a file, and offers to save and share it. */
export async function savePhoto(session: PhotoSession): Promise<void> {
	const saved = await processUi(async () => ({
		path: await session.exportPhoto(),
		small: await session.smallCopy(),
	}));
	if (saved) await showSheet<void>(<FinishedPhoto {...saved} />);
}
