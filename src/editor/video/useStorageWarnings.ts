import { useEffect } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { showTwoActionDialog } from "../../ui/overlay/questions.tsx";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { useHeldBack, useLayer } from "../../ui/overlay/useLayer.ts";
import { useValue } from "../../ui/useNotifier.ts";
import type { EditorSession } from "./session/editorSession.ts";
import { mediaImportError } from "./session/mediaImports.ts";

/** Tells the user whenever part of their work is not safely stored. */
export function useStorageWarnings(session: EditorSession): void {
	const layer = useLayer();
	const isUnsaved = useValue(session.saveError) !== undefined;
	const isMediaLost = useValue(mediaImportError) !== undefined;
	useEffect(() => {
		if (session.unreadableHistory)
			void showErrorToast(appStrings.projectHistoryDamaged);
	}, [session]);
	useEffect(() => {
		if (isUnsaved) void showErrorToast(appStrings.editsNotStored);
	}, [isUnsaved]);
	useEffect(() => {
		if (isMediaLost) void showErrorToast(appStrings.mediaNotStored);
	}, [isMediaLost]);
	useHeldBack(isUnsaved || isMediaLost, async () => {
		const leaves = await showTwoActionDialog({
			title: appStrings.leaveUnsavedProject,
			message: isMediaLost
				? appStrings.mediaNotStored
				: appStrings.editsNotStored,
			confirmLabel: appStrings.leave,
			danger: true,
		});
		if (!leaves) return;
		// The next project is not to blame for this one's media.
		mediaImportError.value = undefined;
		layer.close();
	});
}
