/*
 * Tests that the hidden part of a clip stays on the same source pictures through trims, cuts,
 * copies and changes of speed. Its times count from the clip's start, so they have to change with
 * each edit; the test turns them back into source seconds and expects 5 to 7 for every clip that
 * results.
 */
import { expect, test } from "vitest";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import { applyMotionToClip } from "../edits/changeSpeed.ts";
import { copyItem } from "../edits/copyItem.ts";
import { splitItem } from "../edits/splitItem.ts";
import { trimItemEnd, trimItemStart } from "../edits/trimItem.ts";
import { item, project, view } from "../timelineFixtures.ts";
import { sameMomentOn } from "../times/sameMoment.ts";

/** Ten seconds of a longer source; who is seen from its second 5 to 7 is hidden. */
const clip = item("a", 0, 10, {
	trimStartSec: 2,
	contentDurationSec: 20,
	faceBlurConfig: { blurRadius: 50, startTime: 3, endTime: 5 },
});
const film = project({ videoClips: [clip] });

const trimStart = (film: ProjectState, to: number, id = "a") =>
	trimItemStart(film, id, to, view).project;
const trimEnd = (film: ProjectState, to: number, id = "a") =>
	trimItemEnd(film, id, to, view).project;
const cut = (at: number) =>
	splitItem(film, { clipId: "a", cutSec: at }, { clipId: "b" });

/**
 * Ends at 2, before the hidden part at 3 to 5, and then plays twice as fast: that part is now at
 * 1.5 to 2.5 of a clip of 1 s, and has to be kept there.
 */
const shortAndFast = applyMotionToClip(trimEnd(film, 2), "a", 2);

test.each([
	["a later start", trimStart(film, 2)],
	["a start within it, drawn out again", trimStart(trimStart(film, 4), -4)],
	["an earlier start", trimStart(film, -2)],
	["twice the speed", applyMotionToClip(film, "a", 2)],
	["a part in slow motion", applyMotionToClip(film, "a", 0.5, 0.4, 0.2)],
	["an end before it, faster and drawn out again", trimEnd(shortAndFast, 99)],
	["a cut within it", trimStart(trimEnd(cut(4), 9), 2, "b")],
	["a cut before it", trimEnd(cut(1), 9)],
	["a copy of a fast clip", copyItem(shortAndFast, "a", "b")],
])("faces stay hidden on the same pictures after %s", (_, { videoClips }) => {
	// Begins at 0 untrimmed, so a time on it is a time in the source.
	const source = item("source", 0, 20);
	for (const clip of videoClips) {
		const { startTime, endTime } = clip.faceBlurConfig ?? {};
		const inSource = [startTime, endTime].map((time) =>
			sameMomentOn(clip, source, Number(time)),
		);
		expect(inSource).toEqual([expect.closeTo(5), expect.closeTo(7)]);
	}
});
