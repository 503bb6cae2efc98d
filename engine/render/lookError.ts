/** A look or text that can't be drawn here. A preview goes on without it, a film doesn't. */
export class LookError extends Error {
	override name = "LookError";
}
