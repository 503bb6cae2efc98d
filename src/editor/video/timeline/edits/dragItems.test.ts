/*
 * Checks what a drag does to items: moving them, trimming their edges, and what happens to texts,
 * captions and filters when the main track changes under them. The cases build small films from
 * fixtures, run one edit or a short chain of them and compare times in seconds. Several expect the
 * very same project object where nothing may change, so `toBe` matters there.
 */
import { describe, expect, test } from "vitest";
import { followMainTrack } from "../goesAlong/followMainTrack.ts";
import { addKeyframeAt } from "../keyframes/keyframes.ts";
import { item, project, spans, view } from "../timelineFixtures.ts";
import { deleteItem } from "./deleteItem.ts";
import { dropItem, moveItem, stepItemLane } from "./moveItem.ts";
import { trimItemEnd, trimItemStart } from "./trimItem.ts";

describe("moving", () => {
	// The odd 1.003 puts the end of "a" at 3.003, which is no whole pixel at 50 pixels per second
	// (0.02 s each). So a snap to that edge can be told from rounding to a pixel.
	const origin = project({
		videoClips: [item("clip", 0, 20)],
		textClips: [
			item("a", 1.003, 2),
			item("b", 8, 1, { contentDurationSec: 60 }),
			item("c", 12, 1),
		],
		effectClips: [item("e", 0, 3)],
	});
	// By default the playhead stands at 100, too far from these items to attract one.
	const move = (id: string, startSec: number, playheadSec = 100) =>
		moveItem(origin, id, startSec, { pixelsPerSecond: 50, playheadSec });

	// 3.1 lies about 5 pixels from the edge at 3.003 and snaps, 3.197 lies almost 10 away and
	// doesn't. In the fourth row the end at 12.05 meets "c" at 12, yet `snappedTo` is 11: it tells
	// the item's start, not the edge it met.
	test.each([
		["near another end it starts exactly there", 3.1, 100, 3.003, 3.003],
		["farther away it lands on a pixel", 3.197, 100, 3.2, undefined],
		["the playhead attracts it", 6.05, 6, 6, 6],
		["its end is attracted as well", 11.05, 100, 11, 11],
		["it never starts before 0", -1.1, 100, 0, 0],
	])("%s", (_, to, playhead, start, snappedTo) => {
		const moved = move("b", to, playhead);
		expect(moved.project.textClips[1]?.startSec).toBeCloseTo(start, 9);
		expect(moved.snappedTo).toBe(snappedTo);
	});

	// "b" would fill 2 to 3, inside "a", which ends at 3.003. The drag still shows it there;
	// `dropItem` is what puts it back.
	test("an item dropped on another one of its lane goes back", () => {
		const moved = move("b", 2);
		expect(moved.overlaps).toBe(true);
		expect(dropItem(origin, moved, "b")).toEqual(origin);
		const below = stepItemLane(moved.project, "b", 1);
		expect(below.textClips[1]?.rowIndex).toBe(1);
		// Alone on the lowest lane it has nowhere further to go, so the same object comes back.
		expect(stepItemLane(below, "b", 1)).toBe(below);
	});

	// Folded, the move reports no overlap, so dropping keeps the new time and finds another lane.
	// The trim to 12.5 runs into "c" at 12 and ends the same way.
	test("in a folded row it takes a lane of its own, where a finger reaches it", () => {
		const folded = { isGroupCollapsed: true };
		const moved = moveItem(origin, "b", 2, view, folded);
		const { textClips } = dropItem(origin, moved, "b");
		expect(textClips.map(({ rowIndex }) => rowIndex)).toEqual([0, 1, 0]);
		const longer = trimItemEnd(origin, "b", 12.5, view, folded);
		const trimmed = dropItem(origin, { ...longer, overlaps: false }, "b");
		expect(trimmed.textClips.map(({ rowIndex }) => rowIndex)).toEqual([
			0, 1, 0,
		]);
	});

	test("an effect stays on the video, captions and clips stay in place", () => {
		// The video ends at 20 and the effect lasts 3, so 17 is its latest start.
		expect(move("e", 30).project.effectClips[0]?.startSec).toBe(17);
		expect(move("clip", 3).project).toBe(origin);
	});
});

describe("trimming", () => {
	const text = (id: string, start: number, length: number) =>
		item(id, start, length, { overlayId: id, contentDurationSec: 3600 });
	// "a" shows 5 of 9 seconds and skips the first 2. That leaves room for 2 more at its start or
	// 2 more at its end, which makes it 7 long either way.
	const origin = project({
		videoClips: [
			item("a", 0, 5, { contentDurationSec: 9, trimStartSec: 2 }),
			item("b", 0, 5),
		],
		textClips: [text("t", 1, 2), text("u", 4, 2)],
		videoOverlayClips: [
			item("o", 3, 2, {
				overlayId: "o",
				isVideoOverlay: true,
				trimStartSec: 1,
			}),
		],
	});

	// The last column is how far the clip's first picture moved in the source. The clip itself
	// stays at 0: pulling the start to -4 gains the 2 skipped seconds, hence -2, and a trim of the
	// end gives 0.
	test.each([
		["the end moves what follows", trimItemEnd, 4, { a: [0, 4], b: [4, 9] }, 0],
		[
			"the end stops with the source",
			trimItemEnd,
			9,
			{ a: [0, 7], b: [7, 12] },
			0,
		],
		[
			"the end leaves a shortest length",
			trimItemEnd,
			-1,
			{ a: [0, 0.2], b: [0.2, 5.2] },
			0,
		],
		["the start pulls the rest", trimItemStart, 1, { a: [0, 4], b: [4, 9] }, 1],
		[
			"the start stops with the source",
			trimItemStart,
			-4,
			{ a: [0, 7], b: [7, 12] },
			-2,
		],
	])("of a main clip: %s", (_, trim, to, expected, shift) => {
		const trimmed = trim(origin, "a", to, view);
		expect(spans(trimmed.project.videoClips)).toEqual(expected);
		expect(trimmed.mainTrackShiftSec).toBe(shift);
	});

	test("an edge snaps to a cut of the film and to its end, not to a pixel beside them", () => {
		const song = item("s", 0, 3, { contentDurationSec: 60 });
		const film = project({
			videoClips: [item("a", 0, 4.007), item("b", 0, 3.104)],
			audioClips: [song],
		});
		// Nine digits are asked for because a time rounded to a pixel would lie close to the cut
		// and pass a looser check.
		const endAt = (to: number) =>
			trimItemEnd(film, "s", to, view).project.audioClips[0]?.durationSec;
		expect(endAt(4.1)).toBeCloseTo(4.007, 9);
		expect(endAt(7.2)).toBeCloseTo(7.111, 9);
	});

	test("a movement goes on to the edge that cuts it off", () => {
		// Opacity runs from 0 at 0 s to 100 at 5 s, so 20 for each second.
		const fading = [0, 100].reduce(
			(it, v) => addKeyframeAt(it, "opacity", v / 20, v),
			item("a", 0, 5),
		);
		const film = project({ videoClips: [fading] });
		const { project: later } = trimItemStart(film, "a", 1, view);
		const { project: shorter } = trimItemEnd(later, "a", 3, view);
		// The first trim removes one second, where the value has reached 20. Second 3 of the rest
		// was second 4 before, which gives 80. Both edges need a new keyframe with the value in
		// between, or the movement would change its pace.
		expect(shorter.videoClips[0]?.keyframes.opacity).toEqual([
			{ t: 0, v: 20 },
			{ t: 3, v: 80 },
		]);
	});

	test("other items stop at their neighbour, a video also at its first frame", () => {
		const text = trimItemEnd(origin, "t", 9, view).project.textClips;
		// "t" ends where "u" begins, at 4, and "u" can't start before "t" ends, at 3.
		expect(spans(text)).toEqual({ t: [1, 4], u: [4, 6] });
		const early = trimItemStart(origin, "u", 0, view).project.textClips;
		expect(spans(early)).toEqual({ t: [1, 3], u: [3, 6] });
		const video = trimItemStart(origin, "o", 0, view).project;
		// The overlay has one skipped second in front, so from 3 it gets no further back than 2.
		expect(video.videoOverlayClips[0]).toMatchObject({
			startSec: 2,
			trimStartSec: 0,
		});
	});
});

describe("link mode", () => {
	const linked = (tracks: Parameters<typeof project>[0]) =>
		project(tracks, { linkMode: true });
	// Two steps as in the editor: the trim changes the main track, then `followMainTrack` compares
	// it with the state before to place the rest.
	const trimmed = (
		origin: ReturnType<typeof project>,
		trim: typeof trimItemEnd,
		to: number,
	) =>
		followMainTrack(origin, trim(origin, "a", to, view).project, "a").textClips;

	test("a text stays on its clip when the one before gets shorter", () => {
		const origin = linked({
			videoClips: [item("a", 0, 5), item("b", 0, 5)],
			textClips: [item("t", 6, 2, { keyframeTimes: [0, 1] })],
			audioClips: [item("s", 6, 2)],
		});
		// The text lies one second into "b". That clip now begins at 4 instead of 5, so the text
		// goes to 5 with its keyframes untouched.
		const [text] = trimmed(origin, trimItemEnd, 4);
		expect(text).toMatchObject({
			startSec: 5,
			durationSec: 2,
			keyframeTimes: [0, 1],
		});
	});

	test("a text is pinned to the edge where its content was trimmed away", () => {
		const origin = linked({
			videoClips: [item("a", 0, 10)],
			textClips: [item("t", 1, 2, { keyframeTimes: [0, 1.5] })],
		});
		// Of 1 to 3, what lay before 2 is gone, so one second stays, from 0. The keyframe at 1.5
		// stood at 2.5 in the film and is now 0.5 after the start; the one at 0 went with the cut
		// part.
		const [text] = trimmed(origin, trimItemStart, 2);
		expect(text).toMatchObject({
			startSec: 0,
			durationSec: 1,
			keyframeTimes: [0.5],
		});
	});

	test("on a clip at double speed it stays on the same picture", () => {
		const origin = linked({
			videoClips: [item("a", 0, 5, { speedFactor: 2, contentDurationSec: 10 })],
			textClips: [item("t", 3, 1)],
		});
		// One second of film is two of the source here, but the text moves by film time: from 3 to
		// 2.
		expect(spans(trimmed(origin, trimItemStart, 1))).toEqual({ t: [2, 3] });
	});

	test("captions stay with what is said when the clip's start goes", () => {
		const caption = {
			overlayId: "c",
			offsetStartSec: 3,
			offsetEndSec: 4,
			text: "",
		};
		const origin = linked({
			videoClips: [item("a", 0, 10)],
			textClips: [item("t", 0, 10, { captionCues: [caption] })],
		});
		// The lost 2 seconds show up as `trimStartSec`, and 8 of the 10 remain.
		const [captions] = trimmed(origin, trimItemStart, 2);
		expect(captions).toMatchObject({
			startSec: 0,
			durationSec: 8,
			trimStartSec: 2,
		});
	});

	// Shared by two tests that delete "b", once linked and once not. "b" lies at 5 to 10 and "c"
	// at 10 to 15, so the names tell which clip a text lies on.
	const tracks = {
		videoClips: [item("a", 0, 5), item("b", 0, 5), item("c", 0, 5)],
		textClips: [item("on b", 6, 1), item("on c", 11, 1, { rowIndex: 1 })],
		filterClips: [item("end", 8, 7), item("gone", 11, 2, { rowIndex: 1 })],
	};

	test("items go with a deleted clip and move with the others", () => {
		const rest = deleteItem(linked(tracks), "b");
		expect(spans(rest.textClips)).toEqual({ "on c": [6, 7] });
		// The lane above became empty with "on b", so "on c" moves up from lane 1.
		expect(rest.textClips[0]?.rowIndex).toBe(0);
	});

	test("what lay on trimmed pictures goes with them", () => {
		const origin = linked({
			videoClips: [item("a", 0, 5), item("b", 0, 5)],
			textClips: [item("gone", 4, 1), item("cut", 2, 2), item("next", 6, 1)],
		});
		const texts = trimmed(origin, trimItemEnd, 3);
		// Trimmed to 3, "a" loses what "gone" lay on and half of "cut". "next" stays one second
		// into "b", which now starts at 3.
		expect(spans(texts)).toEqual({ cut: [2, 3], next: [4, 5] });
	});

	test("without it nothing moves, but all ends with the video", () => {
		const rest = deleteItem(project(tracks), "b");
		// The film is 10 long now: "end" is cut there, and "gone", which began at 11, drops out.
		expect(spans(rest.filterClips)).toEqual({ end: [8, 10] });
		expect(spans(rest.textClips)).toEqual({ "on b": [6, 7] });
		const single = project({ videoClips: [item("a", 0, 5)] });
		expect(deleteItem(single, "a")).toBe(single);
	});
});
