import { UserMessageError } from "../../app/uiErrors.ts";
import { appStrings } from "../../l10n/appStrings.ts";

const hints = {
	photo: "tryAnotherPhoto",
	video: "tryAnotherVideo",
} as const;

/**
 * A tool has looked for something, such as a face, and there is none. Whoever runs the tool's
 * work tells the user what was missing, and to try another photo or video.
 */
export class NothingFoundError extends UserMessageError {
	override name = "NothingFoundError";

	constructor(message: string, medium: keyof typeof hints) {
		super(`${message}\n${appStrings[hints[medium]]}`);
	}
}
