/*
 * Feeds ExportEndTime made-up reports and compares the seconds left after the last one, so no real
 * time has to pass.
 */
import { expect, test } from "vitest";
import { ExportEndTime } from "./exportEndTime.ts";

/** Reports [milliseconds, progress] and gives the seconds left after the last one. */
function secondsLeftAfter(...reports: [number, number][]): number | undefined {
	const endTime = new ExportEndTime();
	for (const [time, progress] of reports)
		endTime.onExportProgress(progress, time);
	// The last report's time stands in for the clock, or the result would depend on when the test
	// runs.
	return endTime.secondsLeft(reports.at(-1)?.[0]);
}

// Even pace: 0.1 in 600 ms leaves 0.8, thus 4.8 s. In the last case only the step from 12 s to 24
// s counts: 0.05 in 12 s leaves 0.4, thus 96 s.
test.each<[string, [number, number][], number | undefined]>([
	["one report tells nothing", [[0, 0.5]], undefined],
	[
		"too little was done",
		[
			[0, 0.1],
			[600, 0.12],
		],
		undefined,
	],
	[
		"too little time went by",
		[
			[0, 0.1],
			[400, 0.5],
		],
		undefined,
	],
	[
		"an even pace",
		[
			[0, 0.1],
			[600, 0.2],
		],
		4.8,
	],
	[
		"what goes back is left out",
		[
			[0, 0.1],
			[300, 0.05],
			[600, 0.2],
		],
		4.8,
	],
	[
		"it speeds up",
		[
			[0, 0.1],
			[600, 0.2],
			[1200, 0.5],
		],
		1.5,
	],
	[
		"it slows down: the end moves away",
		[
			[0, 0.1],
			[600, 0.2],
			[1200, 0.22],
		],
		7.8,
	],
	[
		"what was long ago doesn't count",
		[
			[0, 0.1],
			[1000, 0.5],
			[12_000, 0.55],
			[24_000, 0.6],
		],
		96,
	],
])("%s", (_, reports, expected) => {
	const left = secondsLeftAfter(...reports);
	if (expected === undefined) expect(left).toBeUndefined();
	else expect(left).toBeCloseTo(expected);
});
