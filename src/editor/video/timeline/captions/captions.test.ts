/*
 * Follows captions from the subtitle file through the edits a user makes: other words, cuts,
 * joins, moves, new captions in pauses, and changes to the clip whose voice they write down. A
 * caption's times are offsets, so a word is said at the item's `startSec` minus its `trimStartSec`
 * plus its own time. Many expectations are therefore turned into seconds of the film first, since
 * an edit may change start, trim and offsets together while the words stay with the voice.
 */
import { expect, test } from "vitest";
import { captionSpan } from "../../../../project/captions.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { applyMotionToClip } from "../edits/changeSpeed.ts";
import { deleteItem } from "../edits/deleteItem.ts";
import { moveCaption } from "../edits/moveCaption.ts";
import { splitItem } from "../edits/splitItem.ts";
import { trimItemStart } from "../edits/trimItem.ts";
import { followMainTrack } from "../goesAlong/followMainTrack.ts";
import { item, project } from "../timelineFixtures.ts";
import { addCaption, pausesIn } from "./addCaption.ts";
import { joinCaption, splitCaption, withWords } from "./editCaptions.ts";
import { heardCaptionsIn } from "./heardCaptions.ts";

const file = (segments: unknown) => JSON.stringify({ segments });
const segment = (
	startMs: number,
	endMs: number,
	text: string,
	cueId: number,
) => ({ startMs, endMs, text, cueId });

test.each([
	["nothing", "[]"],
	["no list", file(null)],
])("a subtitle file with %s has no lines", (_, json) => {
	expect(heardCaptionsIn(json)).toEqual([]);
});

test("words stand in lines, each with its time, in whatever order they come", () => {
	// Segments with the same `cueId` become one line, and milliseconds become seconds. The phrase
	// of 1 s shares its time by letters, the space included: "cdefgh" begins after 3 of 9, at
	// about 2.33.
	const json = file([
		segment(1000, 1500, "again", 2),
		segment(400, 900, "world", 1),
		segment(0, 400, "Hello", 1),
		// A phrase without the times of its words.
		segment(2000, 3000, "ab cdefgh", 3),
		segment(4000, 4200, "你好，", 4),
		segment(4200, 4400, "世界", 4),
	]);
	expect(heardCaptionsIn(json)).toEqual([
		{ startSec: 0, endSec: 0.9, text: "Hello world", wordTimes: [0, 0.4] },
		{ startSec: 1, endSec: 1.5, text: "again", wordTimes: [1] },
		{
			startSec: 2,
			endSec: 3,
			text: "ab cdefgh",
			wordTimes: [2, expect.closeTo(2.33, 1)],
		},
		expect.objectContaining({ startSec: 4, endSec: 4.4, text: "你好，世界" }),
	]);
	const odd = { startMs: 0.5 };
	// One segment that can't be read is left out as long as another can; if none is left, the file
	// is refused.
	expect(heardCaptionsIn(file([odd, segment(0, 9, "Hi", 1)]))).toHaveLength(1);
	expect(() => heardCaptionsIn(file([odd]))).toThrow("None");
});

const caption = {
	overlayId: "overlay_7_1",
	offsetStartSec: 1,
	offsetEndSec: 3,
	text: "one too three four",
	wordTimes: [1, 1.5, 2, 2.5],
};

// Words that are the same from the front and from the back keep their times; what lies between is
// spread by letters. "t wo" shares 1.5 to 2, so "wo" begins at 1.75. A word that is merely added
// has no time of its own and shares its neighbour's: "four more" divides 2.5 to 3, which puts
// "more" at 2.78.
test.each([
	["one two three four", [1, 1.5, 2, 2.5]],
	["one three four", [1, 2, 2.5]],
	["one t wo three four", [1, 1.5, expect.closeTo(1.75, 1), 2, 2.5]],
	["one too three four more", [1, 1.5, 2, 2.5, expect.closeTo(2.78)]],
	["more one too three four", [1, expect.closeTo(1.31), 1.5, 2, 2.5]],
	["all of it anew", [1, expect.closeTo(1.57), 2, expect.closeTo(2.43)]],
	["", []],
])("other words, “%s”, leave the rest with the voice", (text, wordTimes) => {
	expect(withWords(caption, text)).toMatchObject({ text, wordTimes });
});

test("a caption is cut between words, and joined again", () => {
	const whole = item("overlay_7", 0, 5, { captionCues: [caption] });
	// Both halves have two words and "three" is said at 2, within the caption, so the cut falls
	// there and no word's time is estimated.
	const cut = splitCaption(whole, caption.overlayId, "one too".length);
	expect(cut.captionCues).toEqual([
		{ ...caption, text: "one too", offsetEndSec: 2, wordTimes: [1, 1.5] },
		{
			overlayId: "overlay_7_2",
			text: "three four",
			offsetStartSec: 2,
			offsetEndSec: 3,
			wordTimes: [2, 2.5],
		},
	]);
	expect(joinCaption(cut, "overlay_7_2")).toEqual(whole);
	// There is nothing before it, nor behind its last letter.
	expect(joinCaption(cut, caption.overlayId)).toBe(cut);
	// With no letters behind the cut the item itself comes back, which `toBe` checks.
	expect(splitCaption(cut, caption.overlayId, 99)).toBe(cut);

	// Where the clip ends before the last words are said, both pieces are seen.
	const short = item("overlay_7", 0, 2, { captionCues: [caption] });
	// "four" would be said at 2.5, but the clip ends at 2. The cut then goes by letters through
	// the second that is seen: 13 of 17 lie before it, which gives 1 + 13 / 17, about 1.76.
	const pieces = splitCaption(short, caption.overlayId, "one too three".length);
	const seen = pieces.captionCues?.map((piece) => captionSpan(pieces, piece));
	expect(seen).toEqual([
		[1, expect.closeTo(1.76)],
		[expect.closeTo(1.76), 2],
	]);
});

/** A clip of 10 s, in which somebody says four words, before another one. */
const spoken = project({
	videoClips: [item("a", 0, 10, { contentDurationSec: 10 }), item("b", 0, 4)],
	textClips: [
		item("overlay_7", 1, 7, {
			captionCues: [
				{
					...caption,
					offsetStartSec: 0,
					offsetEndSec: 4,
					wordTimes: [0, 1, 2, 3],
				},
				{
					overlayId: "overlay_7_2",
					text: "five",
					offsetStartSec: 6,
					offsetEndSec: 7,
					wordTimes: [6],
				},
			],
		}),
	],
});

/** Each word with the second of the film at which it is said, while it is seen. */
const heard = ({ textClips }: ProjectState) =>
	textClips.flatMap((item) =>
		(item.captionCues ?? []).flatMap(({ text, wordTimes = [] }) =>
			text.split(" ").flatMap((word, at) => {
				const time =
					item.startSec - item.trimStartSec + (wordTimes[at] as number);
				// The hundredth of a second lets a word count that begins right with the item, and
				// leaves out one that begins right at its end, despite rounding.
				const isSeen =
					time > item.startSec - 0.01 && time < itemEndSec(item) - 0.01;
				return isSeen ? [[word, Math.round(time * 100) / 100]] : [];
			}),
		),
	);

const view = { pixelsPerSecond: 50, playheadSec: 100 };
/**
 * `followMainTrack` gets the film from before the trim as well as the trimmed one, as the captions
 * have to move by what changed between them. After a trim to 2.5, "three" goes from 3 to 0.5.
 */
const trimStart = (to: number) => (film: ProjectState) =>
	followMainTrack(film, trimItemStart(film, "a", to, view).project, "a");
const cut = (cutSec: number) => (film: ProjectState) =>
	splitItem(film, { clipId: "a", cutSec }, { clipId: "a2" });

// Unedited, the words are said at 1, 2, 3, 4 and 7.
test.each<[string, ((film: ProjectState) => ProjectState)[], unknown[][]]>([
	[
		"twice as fast",
		[(film) => applyMotionToClip(film, "a", 2)],
		[
			["one", 0.5],
			["too", 1],
			["three", 1.5],
			["four", 2],
			["five", 3.5],
		],
	],
	[
		"later",
		[trimStart(2.5)],
		[
			["three", 0.5],
			["four", 1.5],
			["five", 4.5],
		],
	],
	[
		"later, and from its start again",
		[trimStart(2.5), trimStart(-2.5)],
		heard(spoken),
	],
	[
		"cut in the middle of a line, without its first piece",
		[cut(2.5), (film) => deleteItem(film, "a")],
		[
			["three", 0.5],
			["four", 1.5],
			["five", 4.5],
		],
	],
	[
		"cut in the middle of a line, without its second piece",
		[cut(2.5), (film) => deleteItem(film, "a2")],
		[
			["one", 1],
			["too", 2],
		],
	],
])("captions stay with a voice that is heard %s", (_, edits, words) => {
	const edited = edits.reduce((film, edit) => edit(film), spoken);
	expect(heard(edited)).toEqual(words);
});

test.each([
	[
		"the first one earlier",
		"a",
		0.5,
		[
			[0.5, 1.5],
			[2, 4],
			[5, 6],
		],
	],
	[
		"later, where the next one begins later",
		"a",
		2.5,
		[
			[2.5, 3.5],
			[3.5, 4],
			[5, 6],
		],
	],
	[
		"but never over all of the next one",
		"a",
		9,
		[
			[2.7, 3.7],
			[3.7, 4],
			[5, 6],
		],
	],
	[
		"earlier, where the one before ends earlier",
		"b",
		1.5,
		[
			[1, 1.5],
			[1.5, 3.5],
			[5, 6],
		],
	],
	[
		"the last one up to what the next clip says",
		"c",
		9,
		[
			[1, 2],
			[2, 4],
			[7, 8],
		],
	],
	[
		"to the playhead",
		"c",
		5.45,
		[
			[1, 2],
			[2, 4],
			[5.5, 6.5],
		],
	],
])("a caption moves alone: %s", (_, moved, toSec, times) => {
	const caption = (overlayId: string, from: number, to: number) => ({
		overlayId,
		offsetStartSec: from,
		offsetEndSec: to,
		text: overlayId,
		wordTimes: [from],
	});
	const captionCues = [
		caption("a", 0, 1),
		caption("b", 1, 3),
		caption("c", 4, 5),
	];
	const film = project({
		textClips: [item("said", 1, 5, { captionCues }), item("next", 8, 2)],
	});
	// At 50 pixels per second, 5.45 is 2.5 pixels from the playhead, near enough for the caption
	// to begin at 5.5 instead.
	const near = { pixelsPerSecond: 50, playheadSec: 5.5 };
	const { textClips } = moveCaption(film, "said", moved, toSec, near).project;
	const [said] = textClips as [TimelineItem];
	const begin = said.startSec - said.trimStartSec;
	const seen = said.captionCues?.map((caption) =>
		[caption.offsetStartSec, caption.offsetEndSec].map(
			(sec) => Math.round((begin + sec) * 100) / 100,
		),
	);
	expect(seen).toEqual(times);
	// All of them can be seen.
	expect(said.startSec).toBeLessThanOrEqual(Math.min(...times.flat()));
	// The item ended at 6 and never gets shorter here, but grows when "c" ends later, up to 8
	// where the next one begins.
	expect(itemEndSec(said)).toBeCloseTo(Math.max(6, ...times.flat()));
	const own = said.captionCues?.find(({ overlayId }) => overlayId === moved);
	// The word's time has to move with its caption, or it would no longer be said where the
	// caption begins.
	expect(own?.wordTimes).toEqual([own?.offsetStartSec]);
});

test("captions can be written in a pause, also before and behind all that was heard", () => {
	const [heard] = spoken.textClips as [TimelineItem];
	// The clip speaks from 0 to 10 and its captions are seen from 1 to 5 and 7 to 8. The first
	// pause lasts exactly 1 s, which is just enough.
	const [before, between, behind, ...others] = pausesIn(heard, spoken);
	expect([before, between, behind].map((pause) => pause?.span)).toEqual([
		[0, 1],
		[5, 7],
		[8, 10],
	]);
	expect(others).toEqual([]);
	// The last pause is filled first. Writing at 0 then makes the item start 1 s earlier and moves
	// all offsets by 1 s, while the pauses stay valid because they are given in seconds of the
	// film.
	const written = [behind, before].reduce<TimelineItem>(
		(item, pause) =>
			pause ? addCaption(item, pause.overlayId, pause.span) : item,
		heard,
	);
	expect([written.startSec, itemEndSec(written)]).toEqual([0, 10]);
	const spans = written.captionCues?.map((one) => captionSpan(written, one));
	expect(spans).toEqual([
		[0, 1],
		[1, 5],
		[7, 8],
		[8, 10],
	]);
});
