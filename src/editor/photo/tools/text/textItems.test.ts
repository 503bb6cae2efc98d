import { expect, test } from "vitest";
import { freePlace } from "../../../freePlace.ts";
import {
	addTextItem,
	addTextItemAfterSelected,
	changeTextItem,
	finishSelectedTextItem,
	firstPlace,
	keepInside,
	noTextItems,
	removeTextItemAt,
	selectTextItem,
	snapTextRotation,
	type TextItems,
} from "./textItems.ts";

const box = { left: 0.25, top: 0.4, right: 0.75, bottom: 0.6, rotation: 0 };

const itemsWith = (...texts: string[]): TextItems =>
	texts.reduce(
		(state, text) => addTextItem(state, { ...box, text }),
		noTextItems,
	);

const textsOf = ({ items }: TextItems) => items.map(({ text }) => text);

test("finishing closes a box with words and takes an empty one away", () => {
	const closed = finishSelectedTextItem(itemsWith("a"));
	expect(closed.items[0]?.isFinished).toBe(true);
	expect(selectTextItem(closed, 0).items[0]?.isFinished).toBe(false);

	const third = finishSelectedTextItem(itemsWith("a", "b", "  "));
	expect([textsOf(third), third.selected]).toEqual([["a", "b"], 1]);
	const first = finishSelectedTextItem(selectTextItem(itemsWith("", "b"), 0));
	expect([textsOf(first), first.selected]).toEqual([["b"], 0]);
	expect(finishSelectedTextItem(itemsWith("")).selected).toBe(-1);
});

test("a new box begins in the middle, or as near as its words cover no others", () => {
	const first = freePlace([], firstPlace);
	expect(first).toEqual({ left: 0.25, top: 0.375, right: 0.75, bottom: 0.625 });
	const second = freePlace([first], firstPlace);
	expect(second.left).toBe(0.25);
	expect(second.top).toBeGreaterThan(0.58);
	const third = freePlace([first, second], firstPlace);
	expect(third.bottom).toBeLessThan(0.42);
	// Full of words but for a corner.
	const all = { left: 0, top: 0, right: 1, bottom: 0.7 };
	const corner = freePlace(
		[all, { ...all, top: 0.7, bottom: 1, right: 0.5 }],
		firstPlace,
	);
	expect(corner.left).toBeGreaterThan(0.44);
	expect(corner.top).toBeGreaterThan(0.67);
});

test("another box is like the selected one, and the last one to go hands on the selection", () => {
	const styled = changeTextItem(itemsWith("a"), 0, { fontName: "Anton" });
	const two = addTextItemAfterSelected(styled, []);
	expect(two.items[1]).toMatchObject({
		...{ text: "", fontName: "Anton", left: box.left },
		top: expect.closeTo(0.58),
	});
	expect(two.selected).toBe(1);
	expect(removeTextItemAt(two, 1).selected).toBe(0);
});

test("boxes stay in the photo, and turns hold on to eighths", () => {
	const { left, right, top, bottom } = keepInside({
		...box,
		left: 0.7,
		right: 1.2,
	});
	expect([left, right, top, bottom]).toEqual([0.5, 1, 0.4, 0.6]);
	const degrees = (value: number) => (value * Math.PI) / 180;
	expect(snapTextRotation(degrees(43))).toBeCloseTo(degrees(45));
	expect(snapTextRotation(degrees(39))).toBeCloseTo(degrees(39));
});
