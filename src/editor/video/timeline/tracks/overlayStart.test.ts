/*
 * Checks that a new text starts at the playhead, or, when that stands at the film's end, early
 * enough to end with the film, though never before 0.
 */
import { expect, test } from "vitest";
import { item, project } from "../timelineFixtures.ts";
import { overlayStartSec } from "./overlayStart.ts";

test.each([
	["in the film", 4, 10, 4],
	["near its end", 9, 10, 9],
	["at its end", 10, 10, 7],
	["at the end of a short film", 2, 2, 0],
])(
	"a text of 3 s begins where it can be seen: %s",
	(_where, playheadSec, filmSec, startSec) => {
		const film = project({ videoClips: [item("a", 0, filmSec)] });
		const view = { playheadSec, pixelsPerSecond: 50 };
		expect(overlayStartSec(view, film, 3)).toBe(startSec);
	},
);
