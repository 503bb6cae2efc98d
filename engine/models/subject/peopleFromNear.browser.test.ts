/*
 * Puts the same portrait twice on a black canvas, passes in a mask that claims people everywhere,
 * and checks places on and beside the person in each copy. The models really run here, so the
 * outcome rests on their answers.
 */
import { expect, test } from "vitest";
import portrait from "../fixtures/astronaut.jpg?url";
import { Models } from "../models.ts";
import { peopleFromNear } from "./peopleFromNear.ts";

const models = new Models({
	openModelFile: async (path) =>
		new File([await (await fetch(`/${path}`)).blob()], path),
	threads: async () => 1,
	goesOn: async () => {},
});

const lefts = [60, 560] as const;
const [top, side] = [120, 400];

test("tells people in a group from all that was taken for them", async () => {
	const photo = await createImageBitmap(await (await fetch(portrait)).blob());
	const picture = new OffscreenCanvas(1000, 600);
	const context = picture.getContext("2d");
	context?.fillRect(0, 0, 1000, 600);
	for (const left of lefts) context?.drawImage(photo, left, top, side, side);
	const size = { width: 100, height: 60 };
	const all = { ...size, shares: new Float32Array(6000).fill(0.9) };

	const people = await peopleFromNear(picture, all, models);
	const { width = 0, shares } = people ?? {};
	// Both axes are scaled by the answer's width, which holds as long as it keeps the picture's
	// proportions. For the left portrait, 0.38 and 0.08 mean pixel 212, 152. Without an answer
	// this gives undefined, which fails the expectations.
	const shareAt = (left: number, x: number, y: number) => {
		const [across, down] = [left + x * side, top + y * side];
		const row = Math.floor((down / 1000) * width);
		return shares?.[row * width + Math.floor((across / 1000) * width)];
	};
	for (const left of lefts) {
		for (const [x, y] of [
			[0.38, 0.08],
			[0.44, 0.25],
			[0.3, 0.8],
		] as const)
			expect(shareAt(left, x, y)).toBeGreaterThan(0.9);
		for (const [x, y] of [
			[0.6, 0.2],
			[0.8, 0.3],
			[0.1, 0.2],
		] as const)
			expect(shareAt(left, x, y)).toBeLessThan(0.1);
	}
});
