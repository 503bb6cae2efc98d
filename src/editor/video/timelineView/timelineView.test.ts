import { expect, test } from "vitest";
import { item, project } from "../timeline/timelineFixtures.ts";
import {
	heightInUse,
	isTrackGroupShown,
	trackGroupNames,
	trackHeights,
} from "../timeline/tracks/trackGroups.ts";
import { autoScrollSpeed } from "./gestures/edgeAutoScroll.ts";
import { filledFirst } from "./rowOrder.ts";
import { wayOf } from "./stage/clipSlide.ts";
import { placeInGroup, placeOnMainTrack } from "./stage/itemPlaces.ts";
import { rulerLabel, rulerSteps } from "./strips/rulerSteps.ts";
import { thumbnailTiles } from "./strips/thumbnailTiles.ts";

test("thumbnails hang on the source, so that trims and zooms want the same ones", () => {
	const whole = item("a", 0, 10);
	const times = (clip: typeof whole, scale: number, from = 0, to = 200) =>
		thumbnailTiles(clip, scale, 50, { from, to }).map(({ timeSec }) =>
			Number(timeSec.toFixed(3)),
		);
	expect(times(whole, 50)).toEqual([0, 1.08, 2.16, 3.24]);
	expect(times(whole, 60)).toEqual([0, 1.08, 2.16, 2.7]);

	// What was cut off does not show on the clip after the cut.
	const trimmed = { ...whole, trimStartSec: 1.5, durationSec: 8.5 };
	const tiles = thumbnailTiles(trimmed, 50, 50, { from: 0, to: 100 });
	expect(tiles.map(({ left }) => left)).toEqual([-25, 25, 75]);
	expect(tiles[0]?.timeSec).toBeGreaterThanOrEqual(1.5);
	expect(tiles[1]?.timeSec).toBeCloseTo(2.16);

	expect(times({ ...whole, speedFactor: 2, durationSec: 5 }, 50)).toEqual([
		0, 2.16, 4.32, 6.48,
	]);
	expect(times({ ...whole, isImage: true }, 50)).toEqual([0, 0, 0, 0]);
});

test("clips slide when one before them shows other media, and only then", () => {
	const clip = (id: string, startSec: number, activeVersion = 0) =>
		item(id, startSec, 2, { activeVersion });
	const before = [clip("a", 0), clip("b", 2), clip("c", 4)];
	const replaced = [clip("a", 0), clip("b", 2, 1), clip("c", 7)];
	expect([...wayOf(before, replaced)]).toEqual([["c", -3]]);
	const trimmed = replaced.map((clip) => ({ ...clip, activeVersion: 0 }));
	expect(wayOf(before, trimmed).size).toBe(0);
	expect(wayOf(before, replaced.slice(1)).size).toBe(0);
});

test("the ruler has fewer marks the further it is away", () => {
	const steps = [150, 149, 59, 19, 6.9].map((scale) => {
		const { labelSec, tickSec } = rulerSteps(scale);
		return [labelSec, tickSec];
	});
	expect(steps).toEqual([
		[1, 0.25],
		[1, 0.5],
		[5, 1],
		[30, 5],
		[60, 10],
	]);
	// However far away it is, there is a number wherever somebody looks on a narrow phone.
	for (let scale = 9; scale < 60; scale += 3)
		expect(rulerSteps(scale).numberSec * scale).toBeLessThan(320);
	expect([0, 5, 59.6, 750].map(rulerLabel)).toEqual([
		"0:00",
		"0:05",
		"1:00",
		"12:30",
	]);
});

test("rows invite while they are empty, and a selected clip hides all but the overlays", () => {
	const full = project({
		videoClips: [item("clip", 0, 5)],
		videoOverlayClips: [
			item("overlay", 0, 1),
			item("high", 0, 1, { rowIndex: 4 }),
		],
		textClips: [item("text", 0, 1)],
	});
	const shown = (view: Parameters<typeof isTrackGroupShown>[2], of = full) =>
		trackGroupNames.filter((group) => isTrackGroupShown(of, group, view));
	const inviting = ["audio", "text", "effects", "filters"];
	expect(shown({})).toEqual(["videoOverlay", ...inviting]);
	expect(shown({}, project({}))).toEqual(inviting);
	expect(shown({ selectedId: "clip" })).toEqual(["videoOverlay"]);
	expect(shown({ focusedGroup: "effects" })).toEqual(["effects"]);
	// On a low screen, what is there comes first.
	expect(filledFirst(trackGroupNames, full)).toEqual([
		...["videoOverlay", "text", "effects", "filters", "audio"],
	]);

	const row = 36 + 5;
	const rest = { all: 82 + 5 + 5 * row, filled: 82 + 5 + 2 * row };
	expect(trackHeights(full, {})).toEqual(rest);
	// Of the five lanes three are in view.
	expect(trackHeights(full, { focusedGroup: "videoOverlay" })).toEqual({
		...rest,
		filled: 82 + 5 + 3 * 36 + 5,
	});
	// Rows below the last one that is used give their room to the picture beside a panel.
	expect(heightInUse(full, trackGroupNames, {})).toBe(82 + 5 + 3 * row);
	expect(heightInUse(full, ["effects"], { focusedGroup: "effects" })).toBe(
		82 + 5 + row,
	);
	// A voice that is being recorded beside music has a lane of its own.
	expect(
		trackHeights(project({}), { focusedGroup: "audio", takeLane: 1 }).filled,
	).toBe(82 + 5 + 2 * 36 + 5);
});

test("every cut has its button, and every clip is left to be tapped itself", () => {
	const cuts = (...widths: number[]) => {
		const placeOf = placeOnMainTrack(widths);
		let left = 0;
		return widths.flatMap((width, index) => {
			const start = left;
			left += width;
			const { cut } = placeOf(index);
			return cut ? [[start + cut.left, start + cut.left + cut.width]] : [];
		});
	};
	expect(cuts(200, 200)).toEqual([[180, 220]]);
	expect(cuts(200, 50, 30)).toEqual([
		[187.5, 212.5],
		[242.5, 257.5],
	]);
	// One that is too narrow for a finger takes 32 pixels, and its cuts lie beside them.
	expect(cuts(200, 2, 200)).toEqual([
		[165, 185],
		[217, 237],
	]);
});

test("a folded row shows copies as cards and others over what they cover", () => {
	const items = [
		item("low", 0, 2),
		item("copy", 0, 2, { rowIndex: 1 }),
		item("other", 1, 2, { rowIndex: 2 }),
		item("tenth", 0, 2, { rowIndex: 9 }),
	];
	const folded = items.map(placeInGroup(items, false));
	expect(folded).toEqual([
		{ top: 0, depth: 0 },
		{ top: 3, depth: 1, stacked: "card" },
		{ top: 0, depth: 2, stacked: "over" },
		{ top: 6, depth: 9, stacked: "card" },
	]);
	const lanes = items.map(placeInGroup(items, true)).map(({ top }) => top);
	expect(lanes).toEqual([0, 36, 72, 324]);
});

test("the view scrolls faster the nearer a finger is to its side", () => {
	const speeds = [0, 50, 200, 350, 400].map((x) => autoScrollSpeed(x, 400));
	expect(speeds).toEqual([-8, -1, 0, 1, 8]);
});
