/*
 * Runs heardParts on a sound of ten seconds with different volumes and keyframes, and compares the
 * stretches in which it can be heard.
 */
import { expect, test } from "vitest";
import { heardParts } from "./heardParts.ts";

const volumes = (...points: [t: number, v: number][]) =>
	points.map(([t, v]) => ({ t, v, e: "linear" as const }));

// In the unsorted case, 0 to 3 and 3 to 4 join into one part, 4 to 6 is silent between two zeros,
// and 6 to 7 joins 7 to 10.
test.each([
	["throughout", 80, [], [[0, 10]]],
	["never", 0, [], []],
	["never, whatever its own volume", 80, volumes([2, 0], [5, 0]), []],
	["though its own volume is none", 0, volumes([2, 50]), [[0, 10]]],
	[
		"but for a moment in its middle",
		100,
		volumes([6, 0], [3, 100], [4, 0], [7, 100]),
		[
			[0, 4],
			[6, 10],
		],
	],
	["until it is faded out", 100, volumes([2, 100], [3, 0]), [[0, 3]]],
	["from a cut on", 100, volumes([4, 0], [4, 100]), [[4, 10]]],
	[
		"where a keyframe lies beyond its end",
		100,
		volumes([8, 0], [12, 9]),
		[[8, 10]],
	],
])("a sound is heard %s", (_, audioVolume, audioVolumes, parts) => {
	const keyframes = { audioVolume: audioVolumes };
	expect(heardParts({ keyframes, audioVolume, durationSec: 10 })).toEqual(
		parts,
	);
});
