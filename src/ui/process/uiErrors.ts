/** A failure whose message is written for the user. */
export class UserMessageError extends Error {
	override name = "UserMessageError";
}

/** The user stopped what was running. */
export class JobCancelledError extends Error {
	override name = "JobCancelledError";
}
