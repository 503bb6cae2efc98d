import { useEffect, useEffectEvent, useRef } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { askBeforeUnload } from "../platform/askBeforeUnload.ts";
import type { ValueNotifier } from "../platform/notifier.ts";
import { showTwoActionDialog } from "../ui/overlay/questions.tsx";
import { showErrorToast, withdrawToast } from "../ui/overlay/toasts.ts";
import { useHeldBack, useLayer } from "../ui/overlay/useLayer.ts";
import { useValue } from "../ui/useNotifier.ts";
import { isForWantOfRoom, makeRoom } from "./room/makeRoom.ts";

/** Tells the user that an edit could not be stored. */
export async function tellUnsaved(error: unknown): Promise<void> {
	if (isForWantOfRoom(error)) await makeRoom(appStrings.editsNotStored);
	else void showErrorToast(appStrings.editsNotStored);
}

/** Tells the user when an edit could not be stored, and asks before they leave it behind. */
export function useUnsavedWarning(saveError: ValueNotifier<unknown>): void {
	const layer = useLayer();
	const error = useValue(saveError);
	const isUnsaved = error !== undefined;
	const needsRoom = isForWantOfRoom(error);
	const told = useRef(Promise.resolve());
	const tell = useEffectEvent(() => {
		told.current = tellUnsaved(error);
	});
	// biome-ignore lint/correctness/useExhaustiveDependencies: another reason is told, too
	useEffect(() => {
		if (!isUnsaved) return;
		tell();
		return askBeforeUnload();
	}, [isUnsaved, needsRoom]);
	useHeldBack(isUnsaved, async () => {
		// The question says the same, and needs its place.
		await told.current;
		withdrawToast(appStrings.editsNotStored);
		const leaves = await showTwoActionDialog({
			title: appStrings.leaveUnsavedProject,
			message: appStrings.editsNotStored,
			confirmLabel: appStrings.leave,
			danger: true,
		});
		if (leaves) layer.close();
	});
}
