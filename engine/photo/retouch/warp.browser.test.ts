import { expect, test } from "vitest";
import { circle, type Pull, sourceOf } from "./pull.ts";
import { warp } from "./warp.ts";

test("a pull on a photo larger than the graphics card's pictures moves it without a seam", async () => {
	const [width, height] = [5200, 400];
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	// Red tells how far to the right a pixel is, green how far down; one end is see-through.
	const across = context.createLinearGradient(0, 0, width, 0);
	across.addColorStop(0, "#000");
	across.addColorStop(1, "#f00");
	context.fillStyle = across;
	context.fillRect(0, 0, width - 600, height);
	context.globalCompositeOperation = "lighter";
	const down = context.createLinearGradient(0, 0, 0, height);
	down.addColorStop(0, "#000");
	down.addColorStop(1, "#0f0");
	context.fillStyle = down;
	context.fillRect(0, 0, width - 600, height);

	const pulls: Pull[] = [
		{ at: [2600, 200], reach: circle(2500), move: [300, 60] },
		{ at: [300, 200], reach: circle(200), turn: 0.7 },
	];
	const result = await warp(canvas.transferToImageBitmap(), pulls);
	context.globalCompositeOperation = "copy";
	context.drawImage(result, 0, 0);
	for (const at of [
		[2600, 200],
		[330, 120],
		[2147, 90],
		[2149, 90],
		[4196, 300],
		[4198, 300],
		[5150, 10],
		[60, 390],
	] as [number, number][]) {
		const [x, y] = sourceOf([at[0] + 0.5, at[1] + 0.5], pulls);
		const [red, green, , alpha] = context.getImageData(...at, 1, 1).data;
		const isSeeThrough = x > width - 600;
		expect(alpha, `${at}`).toBe(isSeeThrough ? 0 : 255);
		if (isSeeThrough) continue;
		expect(Math.abs((red ?? 0) - (x / width) * 255), `${at}`).toBeLessThan(2);
		expect(Math.abs((green ?? 0) - (y / height) * 255), `${at}`).toBeLessThan(
			2,
		);
	}
});
