/*
 * Follows a clip's speed curve through speed changes, cuts and trims. Curves count in source
 * seconds from the trim start, while clip lengths and trim positions count in played seconds, so
 * most expected values convert one into the other. Some cases call the curve functions directly,
 * others go through the edits that rely on them.
 */
import { expect, test } from "vitest";
import type { SpeedSegment } from "../../../../project/timelineItem.ts";
import { applyMotionToClip, setClipSpeed } from "../edits/changeSpeed.ts";
import { splitClip } from "../edits/splitItem.ts";
import { trimItemEnd, trimItemStart } from "../edits/trimItem.ts";
import { item, project, spans, view } from "../timelineFixtures.ts";
import { applySpeedRamp, splitSpeedSegments } from "./clipSpeed.ts";

/**
 * Each pair holds where a segment ends, not how long it is: [2, 1], [6, 2] plays source seconds 2
 * to 6 at double speed.
 */
const curve = (...segments: [sourceEndSec: number, speed: number][]) =>
	segments.map(
		([sourceEndSec, speed]): SpeedSegment => ({ sourceEndSec, speed }),
	);

// The end fraction comes before the start. For the range, 0.2 to 0.6 of ten seconds is source 2 to
// 6, which plays in 2 + 4 / 2 + 4 = 8. An inverted range changes nothing.
test.each([
	["a whole clip", [], 2, 1, 0, curve([10, 2]), 5],
	["a range", [], 2, 0.6, 0.2, curve([2, 1], [6, 2], [10, 1]), 8],
	[
		"a range that is fast already",
		curve([4, 2], [12, 1]),
		0.5,
		0.2,
		0,
		curve([12, 1]),
		12,
	],
	["an inverted range", [], 2, 0.2, 0.6, curve([10, 1]), 10],
])("speed of %s", (_, speedSegments, speed, end, start, expected, length) => {
	const ramp = applySpeedRamp(
		item("clip_0", 0, 10, { speedSegments }),
		(before) => before * speed,
		end,
		start,
	);
	expect(ramp.speedSegments).toEqual(expected);
	expect(ramp.durationSec).toBeCloseTo(length);
});

test("a range over two segments of one speed becomes one segment", () => {
	const segments = curve([5, 1], [10, 1]);
	expect(splitSpeedSegments(segments, 2, 8, () => 2)).toEqual(
		curve([2, 1], [8, 2], [10, 1]),
	);
});

test("later clips follow a clip that plays faster", () => {
	const two = project({ videoClips: [item("a", 0, 4), item("b", 0, 4)] });
	const faster = applyMotionToClip(two, "a", 2);
	expect(spans(faster.videoClips)).toEqual({ a: [0, 2], b: [2, 6] });
});

test("a clip of mixed speeds can be brought back to normal, whole or in part", () => {
	const mixed = applyMotionToClip(
		project({ videoClips: [item("a", 0, 10)] }),
		"a",
		2,
		0.6,
		0.2,
	);
	const [normal] = setClipSpeed(mixed, "a", 1, [0, 10]).videoClips;
	expect(normal).toMatchObject({
		durationSec: 10,
		speedSegments: curve([10, 1]),
	});
	// 2.001 lies within 0.005 of the edge at 2 and counts as 2, so no sliver at double speed is
	// left.
	const [part] = setClipSpeed(mixed, "a", 1, [2.001, 4]).videoClips;
	expect(part?.speedSegments).toEqual(curve([4, 1], [6, 2], [10, 1]));
});

test("a cut divides the speed curve at the right source moment", () => {
	const ramp = item("a", 2, 4, {
		trimStartSec: 1,
		speedSegments: curve([2, 2], [5, 1]),
	});
	// One played second at double speed uses two source seconds, so the second half starts at 1 +
	// 2 = 3 and its curve ends at 5 - 2 = 3.
	const [first, second] = splitClip(ramp, "b", 1);
	expect(first).toMatchObject({ durationSec: 1, speedSegments: curve([2, 2]) });
	expect(second).toMatchObject({
		clipId: "b",
		startSec: 3,
		durationSec: 3,
		trimStartSec: 3,
		speedSegments: curve([3, 1]),
	});
	const still = item("a", 0, 4, { speedFactor: 0 });
	expect(splitClip(still, "b", 1)[1].trimStartSec).toBe(1);
	// A cut at the very end would leave an empty second half.
	expect(() => splitClip(still, "b", 4)).toThrow(
		"splitClip: posInClip (4.0) must be in (0, 4.0).",
	);
});

test("a trimmed start takes the speed curve along, and gives it back in the same drag", () => {
	const clip = item("a", 0, 4, {
		contentDurationSec: 6,
		speedSegments: curve([4, 2], [6, 1]),
	});
	const origin = project({ videoClips: [clip] });
	const trimmed = trimItemStart(origin, "a", 1, view).project.videoClips[0];
	expect(trimmed).toMatchObject({
		trimStartSec: 2,
		speedSegments: curve([2, 2], [4, 1]),
	});
	// Each step of a drag starts from the origin, so going back to 0 returns the same project
	// object.
	expect(trimItemStart(origin, "a", 0, view).project).toBe(origin);
	const longest = trimItemEnd(origin, "a", 99, view).project.videoClips[0];
	expect(longest?.durationSec).toBe(4);
});

test("a clip that was made faster can still show more of its source", () => {
	const clip = item("a", 0, 4, { contentDurationSec: 10 });
	const faster = applyMotionToClip(project({ videoClips: [clip] }), "a", 2);
	// Ten source seconds at double speed allow five played ones, and the last speed is drawn out
	// to cover them.
	const longest = trimItemEnd(faster, "a", 99, view).project;
	expect(longest.videoClips[0]).toMatchObject({
		durationSec: 5,
		speedSegments: curve([10, 2]),
	});
	const late = trimItemStart(longest, "a", 4, view).project.videoClips[0];
	expect(late).toMatchObject({ trimStartSec: 8, speedSegments: curve([2, 2]) });
});
