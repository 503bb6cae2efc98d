import { appStrings } from "../../l10n/appStrings.ts";
import {
	deleteLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { newTime } from "../../project/folders/projectFolders.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { OutgoingFile } from "../outgoing/outgoingFile.ts";
import { isCommonPhoto } from "./isCommonPhoto.ts";
import { pickMedia } from "./pickMedia.ts";

/**
 * A photo that the user chooses, as a file that can be seen on a page; nothing when there is
 * none. Call it straight from a tap.
 */
export async function pickPhoto(): Promise<File | undefined> {
	const [photo] = await pickMedia("image/*");
	return photo && visiblePhoto(photo);
}

/** The same photo as pages can show it; nothing when it can't be read, which is told. */
export async function visiblePhoto(photo: File): Promise<File | undefined> {
	if (await canBeSeen(photo)) return photo;
	return processUi(async () => {
		const copy = await commonCopy(photo).catch(() => undefined);
		if (copy && (await canBeSeen(copy))) return copy;
		if (!photo.size) throw new UserMessageError(appStrings.pickedFileEmpty);
		throw new UserMessageError(
			(await isCommonPhoto(photo))
				? appStrings.pickedFileDamaged
				: appStrings.pickedFileUnsupported,
		);
	});
}

function canBeSeen(photo: File): Promise<boolean> {
	const picture = new Image();
	const address = URL.createObjectURL(photo);
	return new Promise<boolean>((done) => {
		picture.onload = () => done(true);
		picture.onerror = () => done(false);
		picture.src = address;
	}).finally(() => URL.revokeObjectURL(address));
}

/** Phones store many photos in ways that few browsers read. */
async function commonCopy(photo: File): Promise<File> {
	const path = `tmp/picked${newTime()}`;
	await writeLocalFile(path, photo);
	try {
		return await OutgoingFile.open(path);
	} finally {
		await deleteLocalFile(path);
	}
}
