import { pickMedia } from "../media/gallery/pickMedia.ts";
import { handleProcessUiError } from "../ui/process/processUi.ts";

/** Call it straight from a tap. */
export const choosePhoto = (onPick: (photo: File) => void): void =>
	void pickMedia("image/*").then(
		([photo]) => photo && onPick(photo),
		handleProcessUiError,
	);
