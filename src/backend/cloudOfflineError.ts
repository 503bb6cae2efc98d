export class CloudOfflineError extends Error {
	override name = "CloudOfflineError";
	readonly code = "network-error";
	constructor(cause?: unknown) {
		super("There is no connection to the cloud", { cause });
	}
}
