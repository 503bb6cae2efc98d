export type ExportProblem =
	| "empty"
	| "unreadableMedia"
	| "unreadableLook"
	| "unknownFaces"
	| "storageFull"
	| "unsupported";

/** Why a project could not be saved; the message is a sentence for the user. */
export class ExportError extends Error {
	override name = "ExportError";

	constructor(
		readonly problem: ExportProblem,
		message: string,
		options?: ErrorOptions,
	) {
		super(message, options);
	}
}
