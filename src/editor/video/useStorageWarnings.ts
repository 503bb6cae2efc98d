import { useEffect } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { makeRoom } from "../room/makeRoom.ts";
import { useUnsavedWarning } from "../useUnsavedWarning.ts";
import { mediaNeedsRoom } from "./media/mediaImports.ts";
import type { EditorSession } from "./session/editorSession.ts";

/** Tells the user whenever part of their work is not safely stored. */
export function useStorageWarnings(session: EditorSession): void {
	useUnsavedWarning(session.saveError);
	const needsRoom = useValue(mediaNeedsRoom);
	useEffect(() => {
		if (session.unreadableHistory)
			void showErrorToast(appStrings.projectHistoryDamaged);
	}, [session]);
	useEffect(() => {
		if (needsRoom) void makeRoom(appStrings.mediaNotStored);
	}, [needsRoom]);
}
