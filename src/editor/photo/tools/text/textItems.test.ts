import { expect, test } from "vitest";
import type { PhotoTexts } from "../../../../../engine/photo/drawTexts.ts";
import type { BoxText } from "../../../../../engine/render/text/boxText.ts";
import {
	addTextItem,
	addTextItemAfterSelected,
	changeTextItem,
	finishSelectedTextItem,
	firstBox,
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

test("the first box begins in the middle, unless words lie there already", () => {
	const at = (...places: number[]): PhotoTexts[] => [
		{
			width: 300,
			height: 400,
			items: places.map(
				(y) => ({ x: 150, y: y * 400, width: 134, height: 84 }) as BoxText,
			),
		},
	];
	const beginsAt = (texts: PhotoTexts[]) => {
		const { top, bottom } = firstBox(texts);
		return (top + bottom) / 2;
	};
	const middle = beginsAt([]);
	expect(middle).toBe(0.5);
	expect(beginsAt(at(0.9))).toBe(middle);
	const second = beginsAt(at(middle));
	expect(second).toBeGreaterThan(0.7);
	expect(beginsAt([...at(middle), ...at(second)])).toBeLessThan(0.3);
});

test("another box is like the selected one, and the last one to go hands on the selection", () => {
	const styled = changeTextItem(itemsWith("a"), 0, { fontName: "Anton" });
	const two = addTextItemAfterSelected(styled, { x: 0.1, y: 0.05 });
	expect(two.items[1]).toMatchObject({
		text: "",
		fontName: "Anton",
		left: 0.35,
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
