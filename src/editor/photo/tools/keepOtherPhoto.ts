import { appStrings } from "../../../l10n/appStrings.ts";
import {
	localBase,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { UserMessageError } from "../../../ui/process/uiErrors.ts";
import type { PhotoSession } from "../session/photoSession.ts";

/**
 * Keeps a photo that was picked to lie beside or behind the open one, and tells where. A step
 * with one that can't be read could never be worked out.
 */
export async function keepOtherPhoto(
	session: PhotoSession,
	photo: Blob,
	name: string,
): Promise<string> {
	const path = session.workPath(name);
	await writeLocalFile(path, photo);
	try {
		await session.preview.calls.readBeside(localBase + path);
	} catch (cause) {
		throw new UserMessageError(appStrings.pickedFileUnsupported, { cause });
	}
	return localBase + path;
}
