export type EngineState =
	"idle" | "ready" | "playing" | "paused" | "error" | "exporting";

export interface EngineStatus {
	state: EngineState;
	/** The playhead, in seconds of the open project. */
	position: number;
	/** When it was there: seconds of the clock that the page and its workers share. */
	positionAtSec: number;
	/** Missing until something with a picture and a length is open. */
	media?: { width: number; height: number; duration: number };
	/** From 0 to 1. */
	exportProgress: number;
}
