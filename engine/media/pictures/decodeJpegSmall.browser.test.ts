/*
 * Checks decodeJpegSmall with a photo painted on the spot, whose quarters differ in colour so that
 * each way of turning or mirroring gives its own order. One test puts eight different camera notes
 * on the same pixels and compares sizes and colours. The other expects undefined for a scale too
 * large, a PNG and files cut short.
 */
import { expect, test } from "vitest";
import { tellAbout } from "../../photo/file/photoFile.ts";
import { decodeJpegSmall } from "./decodeJpegSmall.ts";

const [width, height] = [1200, 800];
const colors = ["red", "lime", "blue", "yellow"];

/** Notes of a camera that was held in one of eight ways. */
const heldAs = (way: number) =>
	Uint8Array.of(
		0x49,
		0x49,
		42,
		0,
		8,
		0,
		0,
		0,
		1,
		0,
		0x12,
		1,
		3,
		0,
		1,
		0,
		0,
		0,
		way,
		0,
		0,
		0,
		0,
		0,
		0,
		0,
	);

async function photograph(type = "image/jpeg"): Promise<Blob> {
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	for (const [at, color] of colors.entries()) {
		context.fillStyle = color;
		// Fills row by row: 0 and 1 lie on top, 2 and 3 below.
		context.fillRect((at % 2) * 600, Math.floor(at / 2) * 400, 600, 400);
	}
	return canvas.convertToBlob({ type, quality: 1 });
}

/** The colour in the middle of each quarter, taken out of the picture by itself. */
async function quarters(image: ImageBitmap): Promise<string[]> {
	const found: string[] = [];
	for (const y of [0.25, 0.75])
		for (const x of [0.25, 0.75]) {
			const [left, top] = [x * image.width, y * image.height].map(Math.round);
			const part = await createImageBitmap(image, left ?? 0, top ?? 0, 1, 1);
			const paper = new OffscreenCanvas(1, 1).getContext("2d");
			paper?.drawImage(part, 0, 0);
			const [red, green, blue] = paper?.getImageData(0, 0, 1, 1).data ?? [];
			// One digit for each channel, so yellow is "110"; the threshold swallows what
			// compression changes.
			const parts = [red, green, blue].map((part) => Number((part ?? 0) > 128));
			found.push(parts.join(""));
		}
	return found;
}

test("a JPEG read small lies as its camera was held, and knows its own size", async () => {
	const photo = await photograph();
	const seen: string[][] = [];
	for (let way = 1; way <= 8; way++) {
		const turned = await tellAbout(photo, { notes: heldAs(way) });
		// Always 300 wide: a quarter of 1200 when upright, three eighths of 800 when turned.
		const small = await decodeJpegSmall(turned, ({ width }) => 300 / width);
		if (!small) throw new Error("It was not read.");
		// Ways 5 to 8 swap the sides.
		const upright =
			way < 5 ? { width, height } : { width: height, height: width };
		expect(small.size).toEqual(upright);
		expect(small.image.width).toBe(300);
		seen.push(await quarters(small.image));
	}
	const [red, lime, blue, yellow] = ["100", "010", "001", "110"];
	expect(seen).toEqual([
		[red, lime, blue, yellow],
		[lime, red, yellow, blue],
		[yellow, blue, lime, red],
		[blue, yellow, red, lime],
		[red, blue, lime, yellow],
		[blue, red, yellow, lime],
		[yellow, lime, blue, red],
		[lime, yellow, red, blue],
	]);
});

test("what can't be read small is left to whoever reads all of it", async () => {
	const photo = await photograph();
	const small = () => 1 / 4;
	const png = await photograph("image/png");
	// 0.9 is 7.2 eighths, rounded up to 8: the whole photo, so nothing is gained.
	expect(await decodeJpegSmall(photo, () => 0.9)).toBeUndefined();
	expect(await decodeJpegSmall(png, small)).toBeUndefined();
	for (const end of [0, 3, 300, photo.size - 2000])
		expect(await decodeJpegSmall(photo.slice(0, end), small)).toBeUndefined();
});
