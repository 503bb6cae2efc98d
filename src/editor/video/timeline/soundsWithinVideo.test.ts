/*
 * Shortens the main track of one film by trimming, speeding up or deleting a clip, then checks
 * where its sounds end up. A sound that ended with the video is cut to the new end, while one that
 * already ran past it stays as it was. Each case starts from the same film, ten seconds long.
 */
import { expect, test } from "vitest";
import type { ProjectState } from "../../../project/projectDocument.ts";
import { itemEndSec } from "../../../project/timelineItem.ts";
import { applyMotionToClip } from "./edits/changeSpeed.ts";
import { deleteItem } from "./edits/deleteItem.ts";
import { trimItemEnd } from "./edits/trimItem.ts";
import { followMainTrack } from "./linkedItems.ts";
import { item, project, spans, view } from "./timelineFixtures.ts";

const film = project({
	videoClips: [item("a", 0, 6), item("b", 6, 4)],
	audioClips: [
		item("song", 0, 10, { audioFadeOutSec: 3 }),
		item("beyond", 0, 12, { rowIndex: 1 }),
		item("late", 7, 2, { rowIndex: 2 }),
		item("early", 1, 2, { rowIndex: 2 }),
	],
});

const trimmed = (now: ProjectState, clipId: string, to: number) =>
	followMainTrack(now, trimItemEnd(now, clipId, to, view).project, clipId);

// At 6.5, "late" can't stay one second into "b", so it moves back to end with the film: 6.5 - 2 =
// 4.5. At four times the speed, that second becomes 0.25, hence 6.25.
test.each([
	["the last clip is shorter", trimmed(film, "b", 7.5), 7.5, [7, 7.5]],
	["its pictures under a sound go", trimmed(film, "b", 6.5), 6.5, [4.5, 6.5]],
	["the first clip is shorter", trimmed(film, "a", 1), 5, [2, 4]],
	["the last clip is faster", applyMotionToClip(film, "b", 4), 7, [6.25, 7]],
	["the first clip is deleted", deleteItem(film, "a"), 4, [1, 3]],
	["the last clip is deleted", deleteItem(film, "b"), 6, undefined],
])("no sound makes a longer film when %s", (_, now, end, late) => {
	expect(spans(now.audioClips)).toEqual({
		song: [0, end],
		beyond: [0, 12],
		early: [1, 3],
		...(late && { late }),
	});
	// The spans leave out the row, and "late" can land exactly on "early".
	const overlaps = now.audioClips.filter((one) =>
		now.audioClips.some(
			(other) =>
				other !== one &&
				other.rowIndex === one.rowIndex &&
				other.startSec < itemEndSec(one) &&
				one.startSec < itemEndSec(other),
		),
	);
	expect(overlaps).toEqual([]);
});

test("a song that is cut short with its film still fades out", () => {
	const [song] = trimmed(film, "b", 6.2).audioClips;
	expect(song).toMatchObject({ durationSec: 6.2, audioFadeOutSec: 3 });
	// The song is 6 long here, so its fade becomes 3 * 2 / 6 = 1.
	const [short] = trimmed(deleteItem(film, "b"), "a", 2).audioClips;
	expect(short).toMatchObject({ durationSec: 2, audioFadeOutSec: 1 });
});
