/*
 * Runs the engine's calls on a real portrait and on pictures put together from two copies of it.
 * Masks are not compared pixel by pixel: each is reduced to the names of the marked places that it
 * covers. Calls about a single thing or person need what knowPicture has found, so that runs
 * first, and its result is passed on together with a bitmap of the same picture.
 */
import "../../../test/twoCores.ts";
import { expect, test } from "vitest";
import { modelEngine } from "../../../src/native/modelEngine.ts";
import type { MaskPicture } from "../../mask/maskPicture.ts";
import portrait from "../fixtures/astronaut.jpg?url";

const photo = async () =>
	createImageBitmap(await (await fetch(portrait)).blob());

/**
 * Shares of the portrait's width and height. Results list the names in this order, which the
 * expected lists must follow; wall and flag are in none of them.
 */
const places = {
	face: { x: 0.42, y: 0.15 },
	suit: { x: 0.4, y: 0.7 },
	helmet: { x: 0.85, y: 0.85 },
	wall: { x: 0.7, y: 0.1 },
	flag: { x: 0.045, y: 0.49 },
};

/** Which places belong to a mask. */
function covered(
	mask: MaskPicture | undefined,
	placed = (place: { x: number; y: number }) => place,
): string[] {
	// No mask and a mask that covers no place look the same here, so a test for nothing found has
	// to check for undefined itself.
	if (!mask) return [];
	const { width, height, alpha } = mask;
	return Object.entries(places)
		.filter(([, place]) => {
			// Where the portrait is only a part of the picture, its places must first be moved to
			// where that copy was drawn.
			const { x, y } = placed(place);
			const at = Math.floor(y * height) * width + Math.floor(x * width);
			return (alpha[at] as number) > 127;
		})
		.map(([name]) => name);
}

test("finds what a photo is about, and nothing where there is nothing", async () => {
	const subject = await modelEngine.calls.subjectOf(await photo());
	expect(covered(subject)).toEqual(["face", "suit", "helmet"]);
	const empty = new OffscreenCanvas(300, 200);
	// The default fill is opaque black, so the picture is one even area without any thing.
	empty.getContext("2d")?.fillRect(0, 0, 300, 200);
	const picture = empty.transferToImageBitmap();
	expect(await modelEngine.calls.subjectOf(picture)).toBeUndefined();
});

test("finds the thing at a place, also without what belongs to it", async () => {
	const known = await modelEngine.calls.knowPicture(await photo());
	const thingAt = async (
		place: keyof typeof places,
		...others: (keyof typeof places)[]
	) => {
		const thing = await modelEngine.calls.objectAt(
			{ picture: await photo(), ...known },
			places[place],
			others.map((other) => places[other]),
		);
		return covered(thing);
	};
	expect(await thingAt("suit")).toEqual(["face", "suit"]);
	// The whole thing covers the face, so objectAt can't return it and asks for an outline that
	// leaves this place out.
	expect(await thingAt("suit", "face")).toEqual(["suit"]);
	expect(await thingAt("helmet")).toEqual(["helmet"]);
});

test("takes the whole of one of two people for a tap on a badge, and knows who stands beside them", async () => {
	const one = await photo();
	const { width, height } = one;
	// The second copy starts at 0.7 of a portrait's width, just where the first is cut off, so the
	// two together are 1.7 wide.
	const canvas = new OffscreenCanvas(width * 1.7, height);
	const context = canvas.getContext("2d");
	context?.drawImage(one, width * 0.7, 0);
	context?.drawImage(one, 0, 0, width * 0.7, height, 0, 0, width * 0.7, height);
	const two = () => createImageBitmap(canvas);
	const known = await modelEngine.calls.knowPicture(await two());
	const badge = { x: 0.32 / 1.7, y: 0.72 };
	const { thingAt, beingsBeside } = modelEngine.calls;
	const thing = await thingAt({ picture: await two(), ...known }, badge);
	const { mask } = thing as { mask: MaskPicture };
	// Looks for the places in both copies, the left one first. The right suit, for example, is at
	// (0.7 + 0.4) / 1.7 = 0.65 of the canvas.
	const peopleIn = (mask?: MaskPicture) =>
		[0, 0.7].map((left) =>
			covered(mask, ({ x, y }) => ({ x: (left + x) / 1.7, y })),
		);
	expect(peopleIn(mask)).toEqual([["face", "suit"], []]);
	const { beside } = await beingsBeside(
		{ picture: await two(), ...known },
		mask,
	);
	// Where one has the helmet, the other has an arm.
	expect(peopleIn(beside)).toEqual([["helmet"], ["face", "suit"]]);
});

test("tells whose body is whose, also of somebody who stands close", async () => {
	const canvas = new OffscreenCanvas(800, 512);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const somebody = await photo();
	// The order matters: the left copy, cut at 370 pixels, goes on top and hides the first 82
	// pixels of the right one, which starts at 288.
	context.drawImage(somebody, 288, 0);
	context.drawImage(somebody, 0, 0, 370, 512, 0, 0, 370, 512);
	const picture = await createImageBitmap(canvas);
	const faces = await modelEngine.calls.findFaces(
		await createImageBitmap(canvas),
	);
	const known = await modelEngine.calls.knowPicture(
		await createImageBitmap(canvas),
	);
	// Faces are told apart by where they are, not by their order: the middle of the left one is
	// near 0.42 * 512 / 800 = 0.27, that of the right one near 0.63. The index fits only the same
	// list of boxes.
	const leftOne = faces.findIndex(({ box }) => box.x < 0.4);
	const { own, others } = await modelEngine.calls.personApart(
		{ picture, ...known },
		faces.map(({ box }) => box),
		leftOne,
	);
	const onLeft = ({ x, y }: { x: number; y: number }) => ({
		x: (x * 512) / 800,
		y,
	});
	const onRight = ({ x, y }: { x: number; y: number }) => ({
		x: (288 + x * 512) / 800,
		y,
	});
	// Only face and suit can tell the two apart: the left helmet would be at pixel 435, beyond the
	// cut and inside the other copy.
	const personIn = (mask: MaskPicture, placed: typeof onLeft) =>
		covered(mask, placed).filter((name) => name === "face" || name === "suit");
	expect([personIn(own, onLeft), personIn(own, onRight)]).toEqual([
		["face", "suit"],
		[],
	]);
	// The same places with the roles swapped: what is one's own must be missing among the others.
	expect([personIn(others, onLeft), personIn(others, onRight)]).toEqual([
		[],
		["face", "suit"],
	]);
});
