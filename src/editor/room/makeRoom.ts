import { appStrings } from "../../l10n/appStrings.ts";
import { isDiskFull } from "../../platform/files/fileErrors.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { roomWithout } from "../../project/room/fileSizes.ts";
import { formatFileSize } from "../../ui/formatFileSize.ts";
import { showTwoActionDialog } from "../../ui/overlay/questions.tsx";
import { showErrorToast, showSuccessToast } from "../../ui/overlay/toasts.ts";
import { addErrorReaction, succeeds } from "../../ui/process/processUi.ts";

/** Less than that helps nobody. */
const worthwhileBytes = 20e6;

let asking: Promise<boolean> | undefined;

export const isForWantOfRoom = (error: unknown): boolean => isDiskFull(error);

/** Whoever is short of room for something is asked whether they want to make some. */
export function offerRoom(): void {
	addErrorReaction((error) => {
		if (!isForWantOfRoom(error)) return undefined;
		logWarning("No space left", error);
		return makeRoom(appStrings.noSpaceLeft).then((isMade) => {
			if (isMade) void showSuccessToast(appStrings.roomMade);
			return isMade;
		});
	});
}

/**
 * Where the device is full, what only undo still leads to may go, if the user agrees: tells
 * whether it has. Without any, `reason` says what is wrong.
 */
export function makeRoom(reason: string): Promise<boolean> {
	asking ??= ask(reason).finally(() => {
		asking = undefined;
	});
	return asking;
}

async function ask(reason: string): Promise<boolean> {
	const [{ findUndone, giveUpUndone }, { findOldPictures, giveUpOldPictures }] =
		await Promise.all([
			import("../../project/room/undoneFilms.ts"),
			import("../photo/session/oldPictures.ts"),
		]);
	const films = await findUndone();
	const photos = await findOldPictures();
	const room = roomWithout([...[...films.values(), ...photos.values()].flat()]);
	if (room < worthwhileBytes) {
		void showErrorToast(reason);
		return false;
	}
	const agrees = await showTwoActionDialog({
		title: appStrings.makeRoom,
		message: appStrings.makeRoomQuestion({ size: formatFileSize(room) }),
		confirmLabel: appStrings.makeRoom,
		danger: true,
	});
	if (!agrees) return false;
	return succeeds(async () => {
		await giveUpUndone(films.keys());
		await giveUpOldPictures(photos.keys());
	});
}
