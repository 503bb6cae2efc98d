import { drawMask } from "../../../../engine/photo/mask/maskPicture.ts";
import {
	localBase,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import type { PhotoSession } from "../session/photoSession.ts";
import type { Mask } from "./mask.ts";

/** Writes a mask down for an edit of the photo, which names its path; nothing when it is empty. */
export async function storeMask(
	session: PhotoSession,
	mask: Mask,
): Promise<string | undefined> {
	const picture = mask.picture();
	if (!picture) return undefined;
	const path = session.workPath("mask.png");
	await writeLocalFile(path, await drawMask(picture).convertToBlob());
	return localBase + path;
}
