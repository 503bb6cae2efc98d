import { expect, test } from "vitest";
import { smoothDrawing } from "./smoothDrawing.ts";

const { prototype } = OffscreenCanvasRenderingContext2D;
const { drawImage } = prototype;
const quality = Object.getOwnPropertyDescriptor(
	prototype,
	"imageSmoothingQuality",
) as PropertyDescriptor;

/** A white line at every eighth pixel. */
function lines(): OffscreenCanvas {
	const canvas = new OffscreenCanvas(808, 400);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillRect(0, 0, 808, 400);
	context.fillStyle = "white";
	for (let x = 0; x < 808; x += 8) context.fillRect(x, 0, 1, 400);
	return canvas;
}

test("without the browser's help, fine lines become grey where they are drawn small", () => {
	Reflect.deleteProperty(prototype, "imageSmoothingQuality");
	smoothDrawing();
	try {
		const canvas = new OffscreenCanvas(120, 40);
		const context = canvas.getContext("2d", {
			willReadFrequently: true,
		}) as OffscreenCanvasRenderingContext2D;
		context.imageSmoothingQuality = "high";
		context.scale(0.5, 0.5);
		context.drawImage(lines(), 8, 0, 800, 400, 20, 0, 200, 80);
		const { data } = context.getImageData(0, 20, 120, 1);
		const grey = Array.from({ length: 100 }, (_, x) => data[4 * (x + 10)]);
		expect(Math.min(...(grey as number[]))).toBeGreaterThan(20);
		expect(Math.max(...(grey as number[]))).toBeLessThan(50);
		// What lies beside it stays empty.
		expect([data[4 * 9 + 3], data[4 * 110 + 3]]).toEqual([0, 0]);
	} finally {
		prototype.drawImage = drawImage;
		Object.defineProperty(prototype, "imageSmoothingQuality", quality);
	}
});
