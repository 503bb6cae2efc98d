import { useEffect } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import type { ValueNotifier } from "../platform/notifier.ts";
import { showTwoActionDialog } from "../ui/overlay/questions.tsx";
import { showErrorToast } from "../ui/overlay/toasts.ts";
import { useHeldBack, useLayer } from "../ui/overlay/useLayer.ts";
import { useValue } from "../ui/useNotifier.ts";
import { isForWantOfRoom, makeRoom } from "./room/makeRoom.ts";

/** Tells the user when an edit could not be stored, and asks before they leave it behind. */
export function useUnsavedWarning(saveError: ValueNotifier<unknown>): void {
	const layer = useLayer();
	const error = useValue(saveError);
	const isUnsaved = error !== undefined;
	const needsRoom = isForWantOfRoom(error);
	useEffect(() => {
		if (needsRoom) void makeRoom(appStrings.editsNotStored);
		else if (isUnsaved) void showErrorToast(appStrings.editsNotStored);
	}, [isUnsaved, needsRoom]);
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
