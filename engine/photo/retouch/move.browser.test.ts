/*
 * Moves a thing within drawn photos through `retouch` and checks what arrives with it. One test
 * compares the grain of the thing before and after, as drawing it between pixels, larger or turned
 * would smooth it. The other reads single pixels to see that the shadow goes along, that the
 * ground is whole again where it was, and that a dark bar nearby is left behind.
 */
import { expect, test } from "vitest";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { grainOf } from "./grain.ts";
import { retouch } from "./retouch.ts";

const size = { width: 800, height: 400 };

/** A thing on a wall, and a camera that saw both in little light. */
async function grainyPhoto(): Promise<ImageBitmap> {
	const { canvas, context } = readableCanvas(size);
	const image = new ImageData(size.width, size.height);
	let seed = 7;
	for (let at = 0; at < image.data.length; at += 4) {
		// A fixed seed makes the same grain in each run. The products stay far below 2 ** 53, so
		// they are exact.
		seed = (seed * 48271) % 2147483647;
		// From -12 to 12: the thing lies between 138 and 162 and the wall between 78 and 102, so
		// no value is cut off at 0 or 255.
		const grain = (seed % 25) - 12;
		const isThing = (at / 4) % size.width < 200;
		image.data.fill((isThing ? 150 : 90) + grain, at, at + 3);
		// New image data is see-through until its alpha is set.
		image.data[at + 3] = 255;
	}
	context.putImageData(image, 0, 0);
	return createImageBitmap(canvas);
}

test.each([
	["by parts of pixels", { scale: 1, angle: 0 }],
	["larger", { scale: 1.9, angle: 0 }],
	["turned", { scale: 1, angle: 8 }],
])(
	"a thing has the photo's grain where it is put %s",
	async (_name, change) => {
		const mask = readableCanvas(size);
		mask.context.fillRect(0, 0, 200, 400);
		const file = new File([await mask.canvas.convertToBlob()], "mask.png");
		const photo = await grainyPhoto();
		// 0.5004 of 800 pixels is a way of 400.32, so even the unscaled thing lands between pixels
		// and has to be resampled. The one file answers for both the mask and the hole.
		const moved = await retouch(
			photo,
			[
				{
					kind: "move",
					mask: `${_name}.png`,
					middle: { x: 0.125, y: 0.5 },
					hole: { path: "hole.png", left: 0, top: 0, width: 0.25, height: 1 },
					x: 0.5004,
					y: 0,
					...change,
				},
			],
			async () => file,
		);
		// Both cuts show 160 by 160 pixels from inside the thing, at 20 before and 420 after the
		// move, so neither holds an edge that would count as grain.
		const [before, after] = [photo, moved].map((picture, at) => {
			const part = readableCanvas({ width: 160, height: 160 });
			part.context.drawImage(picture, at ? -420 : -20, -120);
			return grainOf(part.canvas);
		}) as [number, number];
		expect(after / before).toBeGreaterThan(0.85);
		expect(after / before).toBeLessThan(1.15);
	},
);

test("a thing takes its shadow to where it is put, and no other darkness", async () => {
	const draw = (parts: Record<string, [number, number, number, number]>) => {
		const { canvas, context } = readableCanvas(size);
		for (const [color, part] of Object.entries(parts)) {
			context.fillStyle = color;
			context.fillRect(...part);
		}
		return canvas;
	};
	const ground = "rgb(200 180 160)";
	const all = [0, 0, size.width, size.height] as [
		number,
		number,
		number,
		number,
	];
	// The order is that of painting: the thing covers part of its shadow, which shows to the right
	// up to 260 and just below. The bar ends 10 pixels above the thing.
	const photo = draw({
		[ground]: all,
		"rgb(100 90 80)": [100, 280, 160, 30],
		"rgb(30 30 90)": [100, 60, 100, 30],
		"rgb(200 30 30)": [100, 100, 100, 200],
	});
	const files: Record<string, OffscreenCanvas> = {
		"thing.png": draw({ "#fff": [100, 100, 100, 200] }),
		"ground.png": draw({ [ground]: all }),
	};
	const moved = await retouch(
		await createImageBitmap(photo),
		[
			{
				kind: "move",
				mask: "thing.png",
				middle: { x: 0.1875, y: 0.5 },
				hole: { path: "ground.png", left: 0, top: 0, width: 1, height: 1 },
				...{ x: 0.5, y: 0, scale: 1, angle: 0 },
			},
		],
		async (path) =>
			new File([await (files[path] as OffscreenCanvas).convertToBlob()], path),
	);
	const { context } = readableCanvas(size);
	context.drawImage(moved, 0, 0);
	const redAt = (x: number, y: number) =>
		context.getImageData(x, y, 1, 1).data[0];
	// The shadow's old place shows the ground again, whose red is 200.
	expect(redAt(230, 295)).toBeGreaterThan(190);
	// The same spot 400 pixels further has to be dark: the shadow's red was 100.
	expect(redAt(630, 295)).toBeLessThan(150);
	// Here the bar would lie, had it moved along.
	expect(redAt(550, 75)).toBeGreaterThan(170);
});
