/** In the order of the engine's state codes, 0 to 7. */
export const engineStates = [
	"idle",
	"opening",
	"ready",
	"playing",
	"paused",
	"seeking",
	"error",
	"exporting",
] as const;

export type EngineState = (typeof engineStates)[number];

export interface EngineStatus {
	state: EngineState;
	/** The playhead, in seconds of the open project or file. */
	position: number;
	/** When it was there: seconds of the clock that the page and its workers share. */
	positionAtSec: number;
	/** Missing until something with a picture and a length is open. */
	media?: { width: number; height: number; duration: number };
	/** From 0 to 1. */
	exportProgress: number;
}
