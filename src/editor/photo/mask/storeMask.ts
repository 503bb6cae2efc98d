import {
	localBase,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import type { Mask } from "../../mask/mask.ts";
import type { PhotoSession } from "../session/photoSession.ts";

/** Writes a mask down for an edit of the photo, which names its path; nothing when it is empty. */
export async function storeMask(
	session: PhotoSession,
	mask: Mask,
): Promise<string | undefined> {
	if (mask.isEmpty.value) return undefined;
	const path = session.workPath("mask.png");
	const file = await new Promise<Blob | null>((done) =>
		mask.canvas.toBlob(done),
	);
	if (!file) throw new Error("The mask could not be written down.");
	await writeLocalFile(path, file);
	return localBase + path;
}
