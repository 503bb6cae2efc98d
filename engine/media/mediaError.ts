/** Why a file cannot be shown or heard. */
export type MediaProblem =
	| "missing"
	| "empty"
	| "incomplete"
	| "notMedia"
	/** A kind of file that this device can't open. */
	| "unsupported"
	/** A kind that it opens, but compressed in a way that it can't play. */
	| "codec"
	/** The same where no picture was found beside the sound. */
	| "soundCodec"
	| "damaged";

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
