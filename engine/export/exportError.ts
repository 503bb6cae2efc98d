type ExportProblem =
	| "empty"
	| "unreadableMedia"
	| "unreadableLook"
	| "unknownFaces"
	| "plainVoice"
	| "storageFull"
	| "unsupported";

/** Why a project could not be saved; the message is a sentence for the user. */
export class ExportError extends Error {
	override name = "ExportError";
	/** The item of the timeline that it is about, where that is known. */
	readonly itemId?: string;

	constructor(
		readonly problem: ExportProblem,
		message: string,
		{ itemId, ...options }: ErrorOptions & { itemId?: string } = {},
	) {
		super(message, options);
		this.itemId = itemId;
	}
}
