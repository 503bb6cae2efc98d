/**
 * Whether the browser took a decoder or encoder away, as phones do when others need it or
 * the app is out of sight. Nothing is wrong with the film: a new one goes on.
 */
export const isTakenAway = (error: unknown): boolean =>
	error instanceof DOMException &&
	// The second is what its next call says, when that comes before the news.
	(error.name === "QuotaExceededError" || error.name === "InvalidStateError");

/** So often a new one is tried for the same picture … */
export const mostTaken = 5;
/** … after so long: it may be needed elsewhere for a moment. */
export const takenPauseMs = 500;
