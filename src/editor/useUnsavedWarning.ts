import { useEffect, useEffectEvent, useRef } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { askBeforeUnload } from "../platform/askBeforeUnload.ts";
import type { ValueNotifier } from "../platform/notifier.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { showTwoActionDialog } from "../ui/overlay/questions.tsx";
import { showErrorToast, withdrawToast } from "../ui/overlay/toasts.ts";
import { useHeldBack, useLayer } from "../ui/overlay/useLayer.ts";
import { useValue } from "../ui/useNotifier.ts";
import { isForWantOfRoom, makeRoom } from "./room/makeRoom.ts";

/** Tells the user that an edit could not be stored. */
export async function tellUnsaved(error: unknown): Promise<void> {
	const reason = reasonOf(error);
	if (isForWantOfRoom(error)) await makeRoom(reason);
	else void showErrorToast(reason);
}

const reasonOf = (error: unknown): string =>
	isForWantOfRoom(error)
		? appStrings.editsNotStored
		: appStrings.editsLostIfLeft;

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
		const message = reasonOf(error);
		withdrawToast(message);
		const answer = showTwoActionDialog({
			title: appStrings.leaveUnsavedProject,
			message,
			confirmLabel: appStrings.leave,
			danger: true,
		});
		// All may be stored before they answer.
		const question = layers.top;
		const stopListening = saveError.listen(
			() => saveError.value === undefined && question?.close(true),
		);
		if (await answer) layer.close();
		stopListening();
	});
}
