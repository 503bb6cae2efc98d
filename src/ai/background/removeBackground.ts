import { drawMask } from "../../../engine/mask/maskPicture.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { convertFilmPhoto } from "../../native/filmPhotos.ts";
import { modelEngine } from "../../native/modelEngine.ts";
import { onceConnected } from "../../ui/process/onceConnected.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { keepRetouched } from "../keepRetouched.ts";
import type { Making } from "../useMaking.ts";

/** How much of the work is done once it is known what the photo is about. */
const findingShare = 0.6;

/** Leaves of a photo what it is about; gives the path of that. */
export async function removeBackground(
	photo: File,
	{ onProgress, signal }: Making,
): Promise<string> {
	const { png } = await convertFilmPhoto(photo);
	const subject = await onceConnected(
		async () =>
			modelEngine.calls.cutOut(await createImageBitmap(png), (share) =>
				onProgress(share * findingShare),
			),
		signal,
	);
	if (!subject) throw new UserMessageError(appStrings.tryAnotherPhoto);
	signal.throwIfAborted();
	onProgress(findingShare);
	return keepRetouched(
		photo,
		"edit",
		(mask) => ({ kind: "cut", mask }),
		await drawMask(subject).convertToBlob(),
	);
}
