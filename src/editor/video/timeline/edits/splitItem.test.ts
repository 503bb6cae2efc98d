/*
 * Checks that the pieces of a split together play like the whole item: fades, animated values and
 * the film's length carry over. The main track cases first let cutAtPlayhead choose the cut, then
 * hand it to splitItem.
 */
import { expect, test } from "vitest";
import { valueAt } from "../../../../../engine/keyframes/evaluateKeyframes.ts";
import { item, project, spans } from "../timelineFixtures.ts";
import { mainTrackEnd } from "../tracks/mainTrack.ts";
import { cutAtPlayhead, splitItem } from "./splitItem.ts";

test("a cut sound fades in and out where it did before, and nowhere else", () => {
	const fades = { audioFadeInSec: 1, audioFadeOutSec: 2 };
	const film = project({ audioClips: [item("a", 0, 8, fades)] });
	const cut = { clipId: "a", cutSec: 3 };
	expect(splitItem(film, cut, { clipId: "b" }).audioClips).toMatchObject([
		{ audioFadeInSec: 1, audioFadeOutSec: 0 },
		{ audioFadeInSec: 0, audioFadeOutSec: 2 },
	]);
});

test("a cut overlay moves on as if it were whole", () => {
	const posX = [
		{ t: 0, v: 0 },
		{ t: 4, v: 0.8 },
	];
	const overlay = item("o", 0, 4, {
		overlayId: "o",
		isVideoOverlay: true,
		keyframeTimes: [0, 4],
		keyframes: { posX },
	});
	const { videoOverlayClips } = splitItem(
		project({ videoOverlayClips: [overlay] }),
		{ clipId: "o", cutSec: 1 },
		{ clipId: "p" },
	);
	// Keyframe times count from each piece's own start, so second 1 of the second piece is second
	// 2 of the whole: 2 × 0.2 = 0.4.
	const [first, second] = videoOverlayClips.map(({ keyframes }) => keyframes);
	expect([0, 0.5, 1].map((time) => valueAt(first?.posX, time))).toEqual([
		0, 0.1, 0.2,
	]);
	expect([0, 1, 3].map((time) => valueAt(second?.posX, time))).toEqual([
		expect.closeTo(0.2),
		expect.closeTo(0.4),
		expect.closeTo(0.8),
	]);
});

// The clips overlap from 4 to 5. A playhead at 4.3 is nearer to 4, so a is cut there; 4.7 is
// nearer to 5, so b is cut. At 8.98 only 0.02 seconds would remain, too short for a piece.
test.each([
	["in a clip", 2, { a: [0, 2], new: [2, 5], b: [4, 9] }],
	["as a transition begins", 4.3, { a: [0, 4], new: [4, 5], b: [4, 9] }],
	["as it ends", 4.7, { a: [0, 5], b: [4, 5], new: [5, 9] }],
	["nowhere at the film's end", 8.98, undefined],
	["nowhere past it", 12, undefined],
])("a cut leaves the film as long as it is: %s", (_, playheadSec, expected) => {
	const transition = { shaderPath: "fade.glsl", durationSec: 1, uniforms: {} };
	const film = project({
		videoClips: [item("a", 0, 5, { transition }), item("b", 0, 5)],
	});
	const view = { playheadSec, pixelsPerSecond: 50 };
	const cut = cutAtPlayhead(film, undefined, view);
	const now = cut && splitItem(film, cut, { clipId: "new" });
	expect(now && spans(now.videoClips)).toEqual(expected);
	// Without a cut the film itself is measured: 5 + 5 less the 1 second overlap.
	expect(mainTrackEnd(now ?? film)).toBeCloseTo(9);
});
