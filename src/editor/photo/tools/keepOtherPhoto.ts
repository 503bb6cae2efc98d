import type { Size } from "../../../../engine/render/placement.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import {
	localBase,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { UserMessageError } from "../../../ui/process/uiErrors.ts";
import type { PhotoSession } from "../session/photoSession.ts";

/**
 * Keeps a photo that was picked to lie beside or behind the open one, and tells where, and how
 * large it is. A step with one that can't be read could never be worked out.
 */
export async function keepOtherPhoto(
	session: PhotoSession,
	photo: Blob,
	name: string,
): Promise<{ path: string; size: Size }> {
	const path = session.workPath(name);
	await writeLocalFile(path, photo);
	try {
		const size = await session.preview.calls.readBeside(localBase + path);
		return { path: localBase + path, size };
	} catch (cause) {
		throw new UserMessageError(appStrings.pickedFileUnsupported, { cause });
	}
}
