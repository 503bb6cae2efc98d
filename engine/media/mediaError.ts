/** Why a file cannot be shown or heard. */
export type MediaProblem =
	"missing" | "empty" | "incomplete" | "notMedia" | "unsupported" | "damaged";

/** A file that cannot be used; the message is a sentence for the user. */
export class MediaError extends Error {
	override name = "MediaError";

	constructor(
		readonly problem: MediaProblem,
		message: string,
		options?: ErrorOptions,
	) {
		super(message, options);
	}
}
