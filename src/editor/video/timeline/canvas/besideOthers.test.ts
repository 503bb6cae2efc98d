import { expect, test } from "vitest";
import { copyItem } from "../edits/copyItem.ts";
import { item, project } from "../timelineFixtures.ts";
import { besideOthers } from "./besideOthers.ts";

const box = { posX: 0.25, posY: 0.4, sizeW: 0.5, sizeH: 0.2, rotation: 0 };

test("a new box leaves free what is seen with it, and only that", () => {
	const text = item("text", 2, 3, { box });
	expect(besideOthers(box, [text], [5, 8])).toEqual(box);
	const beside = besideOthers(box, [text], [4, 7]);
	expect(beside).toMatchObject({ posX: 0.25, sizeW: 0.5, sizeH: 0.2 });
	expect(beside.posY).toBeGreaterThan(0.55);
	// Pictures are seen up to the sides of their boxes.
	expect(besideOthers(box, [text], [4, 7], true).posY).toBeGreaterThan(0.599);
});

test.each([
	["beside", { ...box, sizeW: 0.3 }, 0.19],
	[
		"a little aside where it fills the film",
		{ ...box, sizeW: 1.2, sizeH: 1.2 },
		0.03,
	],
])("a copy is seen: %s", (_, box, least) => {
	const keyframes = { posY: [{ t: 1, v: 0.1 }] };
	const sticker = item("a", 0, 3, { box, keyframes, overlayId: "a" });
	const copied = copyItem(project({ textClips: [sticker] }), "a", "b");
	const copy = copied.textClips[1];
	const way = (copy?.box.posY ?? 0) - box.posY;
	expect(way).toBeGreaterThan(least);
	expect(copy?.keyframes.posY?.[0]?.v).toBeCloseTo(0.1 + way);
});
