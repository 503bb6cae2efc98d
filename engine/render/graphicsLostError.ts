/** Browsers end the graphics side of all pages at once, and start it again. */
export class GraphicsLostError extends Error {
	override name = "GraphicsLostError";
	override message = "The graphics context was lost.";
}
