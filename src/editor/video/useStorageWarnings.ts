import { useEffect } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { showTwoActionDialog } from "../../ui/overlay/questions.tsx";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { useHeldBack, useLayer } from "../../ui/overlay/useLayer.ts";
import { useValue } from "../../ui/useNotifier.ts";
import type { EditorSession } from "./session/editorSession.ts";
import { mediaNeedsRoom } from "./session/mediaImports.ts";

/** Tells the user whenever part of their work is not safely stored. */
export function useStorageWarnings(session: EditorSession): void {
	const layer = useLayer();
	const isUnsaved = useValue(session.saveError) !== undefined;
	const needsRoom = useValue(mediaNeedsRoom);
	useEffect(() => {
		if (session.unreadableHistory)
			void showErrorToast(appStrings.projectHistoryDamaged);
	}, [session]);
	useEffect(() => {
		if (isUnsaved) void showErrorToast(appStrings.editsNotStored);
	}, [isUnsaved]);
	useEffect(() => {
		if (needsRoom) void showErrorToast(appStrings.mediaNotStored);
	}, [needsRoom]);
	useHeldBack(isUnsaved, async () => {
		const leaves = await showTwoActionDialog({
			title: appStrings.leaveUnsavedProject,
			message: appStrings.editsNotStored,
			confirmLabel: appStrings.leave,
			danger: true,
		});
		if (leaves) layer.close();
	});
}
