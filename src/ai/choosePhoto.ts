import { pickPhoto } from "../media/gallery/pickPhoto.ts";
import { handleProcessUiError } from "../ui/process/processUi.ts";

/** Call it straight from a tap. */
export const choosePhoto = (onPick: (photo: File) => void): void =>
	void pickPhoto().then(
		(photo) => photo && onPick(photo),
		handleProcessUiError,
	);
