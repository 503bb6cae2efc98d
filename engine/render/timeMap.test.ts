import { expect, test } from "vitest";
import { testClip } from "./testProject.ts";
import { clipDuration, playedSecondsOf, sourceOffsetAt } from "./timeMap.ts";

const curve = {
	speedFactor: 1,
	speedSegments: [
		{ sourceEndSec: 2, speed: 2 },
		{ sourceEndSec: 5, speed: 1 },
		{ sourceEndSec: 6, speed: 0 },
	],
};

test.each([
	[{ speedFactor: 2 }, 1.5, 3],
	[{ speedFactor: 0 }, 1.5, 1.5],
	[curve, 0.5, 1],
	[curve, 1, 2],
	[curve, 2.5, 3.5],
	[curve, 4.5, 5.5],
	[curve, 9, 6],
])(
	"%j shows after %f s of playback source second %f",
	(speed, played, source) => {
		expect(sourceOffsetAt(speed, played)).toBeCloseTo(source, 9);
		if (played < 5)
			expect(playedSecondsOf(speed, source)).toBeCloseTo(played, 9);
	},
);

test("a clip plays as long as its source takes at its speed", () => {
	const clip = testClip("a", { trimStartSec: 1, trimEndSec: 7 });
	expect(clipDuration({ ...clip, speedFactor: 3 })).toBe(2);
	expect(clipDuration({ ...clip, ...curve })).toBe(5);
});
