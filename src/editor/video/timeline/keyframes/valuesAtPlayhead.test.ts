/*
 * Checks which values an item shows after a property was set with the playhead at a certain place.
 * Each case starts from the same film, sets one value through `setItemValues` and reads the
 * property back at 11, 12 and 13 seconds: on the first keyframe, halfway, and on the second.
 */
import { expect, test } from "vitest";
import { findItem } from "../../../../project/projectDocument.ts";
import { item, project } from "../timelineFixtures.ts";
import { addKeyframeAt } from "./keyframes.ts";
import { itemValueAt, setItemValues } from "./valuesAtPlayhead.ts";

/**
 * Keyframe times count from the item's start at 10 s, so opacity is 100 at 11 s of the film, 50 at
 * 12 and 0 at 13.
 */
const faded = [
	[1, 100],
	[3, 0],
].reduce(
	(it, [t, v]) => addKeyframeAt(it, "opacity", t ?? 0, v ?? 0),
	item("clip", 10, 5),
);
const tuned = [1, 3].reduce(
	(it, t) => addKeyframeAt(it, "warmth", t, 20),
	item("tune", 10, 5, { tuneValues: { warmness: 20 } }),
);
const tracks = project({ videoClips: [item("first", 0, 10), faded] });
const film = { ...tracks, filterClips: [tuned] };

/** What a property is worth at some seconds of the film after it was set at one of them. */
function after(
	id: string,
	name: string,
	value: number,
	playheadSec: number,
	seconds: number[],
) {
	// At this zoom ten pixels are 0.02 s, so the window is `keyframeTolerance` and 12 s lies
	// clearly between the keyframes.
	const view = { playheadSec, pixelsPerSecond: 500 };
	const changed = setItemValues(film, id, { [name]: value }, view);
	const found = findItem(changed, id)?.item;
	return seconds.map((at) => found && itemValueAt(found, name, at));
}

// Setting contrast to 8 at 11 s creates its first keyframe and puts the old value, 0, on the one
// at 13 s, which makes 4 halfway. Opacity set at 5 s, outside the clip, changes the keyframe that
// held the old 100 to 60 and leaves the 0.
test.each([
	["on a keyframe it holds there", "clip", "opacity", 50, 11, [50, 25, 0]],
	["between two it gets a new one", "clip", "opacity", 80, 12, [100, 80, 0]],
	["elsewhere its own value changes", "clip", "opacity", 60, 5, [60, 30, 0]],
	[
		"at the film's end it gets its last one",
		"clip",
		"opacity",
		90,
		15,
		[100, 50, 0],
	],
	["a first value leaves the others", "tune", "contrast", 8, 11, [8, 4, 0]],
	["warmth is the stored warmness", "tune", "warmth", 30, 5, [30, 30, 30]],
	["a clip's sound is never animated", "clip", "audioVolume", 9, 11, [9, 9, 9]],
] as const)("%s", (_, id, name, value, playheadSec, expected) => {
	expect(after(id, name, value, playheadSec, [11, 12, 13])).toEqual(expected);
});
