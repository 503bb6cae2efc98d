import { expect, test } from "vitest";
import { item } from "../timelineFixtures.ts";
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
