import { appStrings } from "../../../l10n/appStrings.ts";
import {
	changeProjectConfig,
	readProjectConfig,
} from "../../../project/folders/projectFolders.ts";
import { showErrorToast } from "../../../ui/overlay/toasts.ts";
import type { EditorSession } from "./editorSession.ts";

/** Tells whoever picked more files than came in before the browser ended, once. */
export async function tellOfLostPicks({
	projectFolder,
	project,
}: EditorSession): Promise<void> {
	const { picked } = (await readProjectConfig(projectFolder)) ?? {};
	if (!picked) return;
	const done = project.value.videoClips.length;
	if (done < picked)
		void showErrorToast(appStrings.picksLost({ done, all: picked }));
	await changeProjectConfig(projectFolder, { picked: undefined });
}
