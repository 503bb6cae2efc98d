/*
 * Pins down the main track's layout and the lookup of the clip at a time. Most cases compare
 * computed starts or clip ids; one also checks that a track already laid out comes back as the
 * same array.
 */
import { expect, test } from "vitest";
import { item, project } from "../timelineFixtures.ts";
import {
	lastMomentSec,
	relayoutVideoTrack,
	videoClipAtTime,
} from "./mainTrack.ts";

const fade = (durationSec: number) => ({
	transition: { shaderPath: "fade.glsl", durationSec, uniforms: {} },
});

// Each row gives clip lengths, transition lengths and expected starts. In the last one the 0.3 s
// clip cuts the first transition to 0.3, so it starts at 3.7; nothing is left for its own, so the
// third starts at 4.
test.each([
	["clips meet", [3, 4, 2], [0, 0, 0], [0, 3, 7]],
	["transitions overlap them", [4, 4, 4], [1, 1, 0], [0, 3, 6]],
	["the last transition leads nowhere", [4, 4], [1, 1], [0, 3]],
	["a clip shorter than its transition", [0.3, 4], [1, 0], [0, 0]],
	[
		"a next clip shorter than the transition",
		[4, 0.3, 4],
		[1, 1, 0],
		[0, 3.7, 4],
	],
])("layout: %s", (_, lengths, fades, starts) => {
	// A start of 99 is wrong for each clip, so the layout has to set it.
	const clips = lengths.map((length, at) =>
		item(`clip_${at}`, 99, length, fades[at] ? fade(fades[at]) : {}),
	);
	const laidOut = relayoutVideoTrack(clips);
	expect(laidOut.map((clip) => clip.startSec)).toEqual(starts);
	expect(relayoutVideoTrack(laidOut)).toBe(laidOut);
});

test("clips meet exactly at any length", () => {
	const clips = relayoutVideoTrack(
		[0.1, 0.2, 1 / 3, 0.7].map((length, at) => item(`${at}`, 0, length)),
	);
	clips.slice(1).forEach((clip, at) => {
		// The slice drops the first clip, so `at` is the index of the one before.
		const before = clips[at];
		expect(clip.startSec).toBe(
			(before?.startSec ?? 0) + (before?.durationSec ?? 0),
		);
	});
});

test("the clip at a time", () => {
	const clips = [item("one", 0, 5), item("two", 5, 4)];
	const at = (time: number) => videoClipAtTime(clips, time)?.clipId;
	// 4.9995 is less than 0.001 before the cut, 4.998 is not.
	expect([-1, 4.998, 4.9995, 5, 9, 20].map(at)).toEqual([
		undefined,
		"one",
		"two",
		"two",
		"two",
		"two",
	]);
	expect(videoClipAtTime([], 0)).toBeUndefined();
});

test("a clip's last moment is its own, not the next one's", () => {
	const { videoClips } = project({
		videoClips: [item("a", 0, 3), item("b", 0, 2)],
	});
	expect(videoClipAtTime(videoClips, 3 - lastMomentSec)?.clipId).toBe("a");
	expect(videoClipAtTime(videoClips, 2.9995)?.clipId).toBe("b");
});
