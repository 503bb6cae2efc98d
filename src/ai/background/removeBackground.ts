import type { MaskPicture } from "../../../engine/mask/maskPicture.ts";
import { drawMask } from "../../../engine/mask/maskPicture.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { makeSavedCard } from "../../media/gallery/savedCard.ts";
import { convertFilmPhoto } from "../../native/filmPhotos.ts";
import { modelEngine } from "../../native/modelEngine.ts";
import { startPhotoEngine } from "../../native/photoEngine.ts";
import { localBase, writeLocalFile } from "../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import {
	newProjectMediaPath,
	newTime,
} from "../../project/folders/projectFolders.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import type { Making } from "../useMaking.ts";

/** How much of the work is done once it is known what the photo is about. */
const findingShare = 0.6;

/**
 * Leaves of a photo what it is about, at its full size, and keeps that with the user's
 * photos; gives its path.
 */
export async function removeBackground(
	photo: File,
	{ onProgress, signal }: Making,
): Promise<string> {
	const { png } = await convertFilmPhoto(photo);
	const subject = await modelEngine.calls.cutOut(
		await createImageBitmap(png),
		(share) => onProgress(share * findingShare),
	);
	if (!subject) throw new UserMessageError(appStrings.tryAnotherPhoto);
	signal.throwIfAborted();
	onProgress(findingShare);
	const folder = `tmp/cut${newTime()}/`;
	const path = newProjectMediaPath("edit", "photo.png");
	const engine = startPhotoEngine();
	try {
		await writeLocalFile(`${folder}photo`, photo);
		await writeLocalFile(`${folder}mask.png`, await fileOf(subject));
		const mask = `${localBase}${folder}mask.png`;
		await engine.calls.store(
			`${localBase}${folder}photo`,
			[{ looks: [], retouch: [{ kind: "cut", mask }] }],
			localBase + path,
		);
	} finally {
		engine.end();
		await deleteLocalFolder(folder);
	}
	makeSavedCard(path).catch((error) =>
		logWarning(`No picture of ${path}`, error),
	);
	return path;
}

const fileOf = (mask: MaskPicture): Promise<Blob> =>
	drawMask(mask).convertToBlob({ type: "image/png" });
