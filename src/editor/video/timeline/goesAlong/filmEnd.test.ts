/*
 * Tests what becomes of sounds, texts, filters and overlays when the main track gets shorter or
 * longer. Trims go through `trimmed`, which lets the other tracks follow; speed changes and
 * deletions are expected to have done so already. Spans are written as start and end in seconds.
 */
import { expect, test } from "vitest";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import { itemEndSec } from "../../../../project/timelineItem.ts";
import { applyMotionToClip } from "../edits/changeSpeed.ts";
import { deleteItem } from "../edits/deleteItem.ts";
import { trimItemEnd } from "../edits/trimItem.ts";
import { item, project, spans, view } from "../timelineFixtures.ts";
import { withMoreClips } from "./filmEnd.ts";
import { followMainTrack } from "./followMainTrack.ts";

/**
 * The pictures end at 10. "song" ends with them, "beyond" was laid past them, and "late" begins 1
 * s into "b", in the same row as "early".
 */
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

// "late" is cut where enough of it is left. Otherwise it stays with its moment of "b": at four
// times the speed, 1 s into "b" becomes 0.25, so it begins at 6.25. With "b" ending at 6.5 that
// moment is gone, and its 2 s are moved back to 4.5. Without "b" it goes too.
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
	// With "a" deleted, "late" lands on 1 to 3, just where "early" lies, so they can no longer
	// share a row.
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

// A fade of 3 s fits into 6.2 s unchanged; of a song of 2 s it takes 1 s.
test("a song that is cut short with its film still fades out", () => {
	const [song] = trimmed(film, "b", 6.2).audioClips;
	expect(song).toMatchObject({ durationSec: 6.2, audioFadeOutSec: 3 });
	const [short] = trimmed(deleteItem(film, "b"), "a", 2).audioClips;
	expect(short).toMatchObject({ durationSec: 2, audioFadeOutSec: 1 });
});

// "ends" began at 9, after the new end at 8, and is dropped rather than moved as a sound would be.
test("nothing that lay over the film goes on without pictures, but for what was laid there", () => {
	const over = project({
		...film,
		textClips: [item("crosses", 7, 2), item("ends", 9, 1)],
		videoOverlayClips: [
			item("video", 5, 5, { contentDurationSec: 20 }),
			item("laid there", 8, 6, { rowIndex: 1 }),
		],
	});
	const now = trimmed(over, "b", 8);
	expect(spans([...now.textClips, ...now.videoOverlayClips])).toEqual({
		crosses: [7, 8],
		video: [5, 8],
		"laid there": [8, 14],
	});
});

test("music and what lies over all of a film go on with it", () => {
	// Enough media that the source never limits how far an item can grow.
	const endless = { contentDurationSec: 60 };
	const whole = (clips: string[]) =>
		project({
			videoClips: clips.map((id) => item(id, 0, 5)),
			audioClips: [
				item("song", 2, 5 * clips.length - 2, endless),
				item("sound", 0, 1, { ...endless, rowIndex: 1 }),
			],
			filterClips: [item("filter", 0, 5 * clips.length, endless)],
			textClips: [item("last words", 4, 5 * clips.length - 4, endless)],
		});
	const longer = (film: ProjectState) => {
		const { audioClips, filterClips, textClips } = withMoreClips(film, [
			item("more", 0, 3),
		]);
		return spans([...audioClips, ...filterClips, ...textClips]);
	};
	// The film grows from 10 to 13. "sound" did not end with it, and "last words" began at 4, so
	// it did not lie over all clips.
	expect(longer(whole(["a", "b"]))).toEqual({
		song: [2, 13],
		sound: [0, 1],
		filter: [0, 13],
		"last words": [4, 10],
	});
	// Over a film's only clip, a filter may be meant for that alone.
	expect(longer(whole(["a"]))).toMatchObject({ song: [2, 8], filter: [0, 5] });

	// The song ends with the film again after the cut, which is why it grows back with it.
	const shorter = trimmed(whole(["a", "b"]), "b", 6);
	expect(spans(shorter.audioClips)).toMatchObject({ song: [2, 6] });
	const again = trimmed(shorter, "b", 10);
	expect(spans(again.audioClips)).toMatchObject({ song: [2, 10] });
});
