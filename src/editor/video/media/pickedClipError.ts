/*
 * Turns the reason why picked media can't be used into an error that advises the user. The problem
 * and its cause stay on the error, and its class lets storeMainClips leave out such a file while
 * other failures still end the work.
 */
import type { MediaProblem } from "../../../../engine/media/mediaError.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { UserMessageError } from "../../../ui/process/uiErrors.ts";

/** What the user picked can't be a clip; the message tells them what to do. */
export class PickedClipError extends UserMessageError {
	override name = "PickedClipError";
	constructor(
		message: string,
		options?: ErrorOptions,
		readonly problem?: MediaProblem,
	) {
		super(message, options);
	}
}

export function unusableClip(
	problem: MediaProblem = "damaged",
	cause?: unknown,
): PickedClipError {
	return new PickedClipError(adviceFor(problem), { cause }, problem);
}

function adviceFor(problem: MediaProblem): string {
	switch (problem) {
		case "empty":
			return appStrings.pickedFileEmpty;
		case "notMedia":
		case "soundCodec":
			return appStrings.pickedFileNotMedia;
		case "unsupported":
			return appStrings.pickedFileUnsupported;
		case "codec":
			return appStrings.pickedFileCompression;
		// Also reached by unusableClip without a problem, which counts as "damaged".
		default:
			return appStrings.pickedFileDamaged;
	}
}
