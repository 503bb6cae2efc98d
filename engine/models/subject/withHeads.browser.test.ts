/*
 * Runs the real models on a small portrait turned by several angles, starting from a mask that is
 * undecided everywhere. Whatever leaves 0.5 has therefore been moved by the closer looks at the
 * head.
 */
import { expect, test } from "vitest";
import portrait from "../fixtures/astronaut.jpg?url";
import { Models } from "../models.ts";
import { withHeads } from "./withHeads.ts";

const models = new Models({
	openModelFile: async (path) =>
		new File([await (await fetch(`/${path}`)).blob()], path),
	threads: async () => 1,
	goesOn: async () => {},
});

/** Somebody small, whose head is turned, in a picture that is otherwise grey. */
async function pictureWith(angle: number): Promise<OffscreenCanvas> {
	const photo = await createImageBitmap(await (await fetch(portrait)).blob());
	const canvas = new OffscreenCanvas(1000, 1000);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#888";
	context.fillRect(0, 0, 1000, 1000);
	// The origin moves before it turns, so the portrait rotates about its own middle, which stays
	// at the canvas's centre.
	context.translate(500, 500);
	context.rotate(angle);
	context.drawImage(photo, -200, -200, 400, 400);
	return canvas;
}

const side = 200;

test.for([0, 0.7, -1.4])(
	"tells a head turned by %f from what is behind it, and leaves the rest as it was",
	async (angle) => {
		const doubt = new Float32Array(side * side).fill(0.5);
		const { shares } = await withHeads(
			await pictureWith(angle),
			{ width: side, height: side, shares: doubt },
			models,
		);
		/** At a place of the portrait, in fractions of it. */
		const shareAt = (x: number, y: number) => {
			// The portrait covers 400 of 1000 pixels, hence 0.4. Unturned, the wall at 0.59, 0.26
			// falls on column 107, row 80 of the mask.
			const [right, down] = [(x - 0.5) * 0.4, (y - 0.5) * 0.4];
			const column = 0.5 + right * Math.cos(angle) - down * Math.sin(angle);
			const row = 0.5 + right * Math.sin(angle) + down * Math.cos(angle);
			return shares[
				Math.floor(row * side) * side + Math.floor(column * side)
			] as number;
		};
		const hair = shareAt(0.36, 0.1);
		const face = shareAt(0.44, 0.25);
		const wall = shareAt(0.59, 0.26);
		expect(Math.min(hair, face)).toBeGreaterThan(0.9);
		expect(wall).toBeLessThan(0.1);
		// Outside the portrait no look has any weight, and such shares are returned untouched, so
		// equality can be exact.
		expect(shareAt(1.5, 1.2)).toBe(0.5);
	},
);
