import type { Edl } from "../protocol/edl.ts";
import type { FaceBlur } from "../protocol/faceBlur.ts";
import type { MediaInfo } from "../protocol/mediaInfo.ts";
import type { StackTrack } from "../protocol/stack.ts";
import type { SteadyViews } from "../steady/steadyViews.ts";

/** Everything that decides how a moment of the open project looks and sounds. */
export interface EngineProject {
	edl: Edl;
	/** Length of the whole, also where items run past the main track. */
	durationSec: number;
	/** Of every file that `edl` and `tracks` name, by path; missing if unreadable. */
	media: ReadonlyMap<string, MediaInfo>;
	canvas: { width: number; height: number };
	tracks: readonly StackTrack[];
	faceBlur: ReadonlyMap<string, FaceBlur>;
	/** By path: what is shown of shaky films so that they stand still. */
	steady: ReadonlyMap<string, SteadyViews>;
	/** Font files for characters that a text's own font lacks, the first ones first. */
	fallbackFonts: readonly string[];
}

export const emptyEngineProject: EngineProject = {
	edl: { clips: [], transitions: [] },
	durationSec: 0,
	media: new Map(),
	canvas: { width: 0, height: 0 },
	tracks: [],
	faceBlur: new Map(),
	steady: new Map(),
	fallbackFonts: [],
};
