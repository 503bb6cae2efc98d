import { pictureValues, valuesOf } from "../../protocol/itemValues.ts";
import {
	type EngineProject,
	emptyEngineProject,
} from "../project/engineProject.ts";
import type { EdlClip } from "../protocol/edl.ts";
import type { ItemFields } from "../protocol/stack.ts";
import { wholePicture } from "./placement.ts";
import { clipDuration } from "./timeMap.ts";

/** A clip of a video; clips of a test project follow each other unless told otherwise. */
export const testClip = (
	clipId: string,
	fields: Partial<EdlClip> = {},
): EdlClip => ({
	clipId,
	path: `/${clipId}.mp4`,
	trimStartSec: 0,
	trimEndSec: 2,
	offsetSec: 0,
	speedFactor: 1,
	audioVolume: 100,
	...fields,
});

export function testProject(
	fields: Partial<Omit<EngineProject, "tracks" | "edl">> & {
		edl?: Partial<EngineProject["edl"]>;
		tracks?: readonly unknown[];
	} = {},
): EngineProject {
	const clips = fields.edl?.clips ?? [testClip("a")];
	const ends = clips.map((clip) => clip.offsetSec + clipDuration(clip));
	return {
		...emptyEngineProject,
		durationSec: Math.max(0, ...ends),
		canvas: { width: 64, height: 64 },
		...fields,
		edl: { transitions: [], ...fields.edl, clips },
		tracks: (fields.tracks ?? []) as EngineProject["tracks"],
	};
}

/** What each track carries over from its item. */
export const testTrack = (
	trackId: string,
	fields: Partial<ItemFields> = {},
): ItemFields => ({
	trackId,
	startSec: 0,
	endSec: 2,
	...valuesOf(pictureValues),
	intensity: 100,
	...fields,
});

export const testBox = {
	posX: 0.25,
	posY: 0.25,
	sizeW: 0.5,
	sizeH: 0.5,
	rotation: 0,
	...wholePicture,
};
