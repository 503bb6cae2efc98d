import { expect, test } from "vitest";
import { adjustmentsOf } from "../render/adjustments.ts";
import type { Pass } from "../render/framePlan.ts";
import { lookInPieces } from "./lookInPieces.ts";
import { PhotoCanvas } from "./photoCanvas.ts";

const size = { width: 500, height: 330 };

/** Soft hills with hard lines over them, so that each look has something to change. */
async function photo(): Promise<ImageBitmap> {
	const canvas = new OffscreenCanvas(size.width, size.height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const hills = context.createLinearGradient(0, 0, size.width, size.height);
	for (const [at, color] of ["#913", "#fd5", "#2a7", "#147"].entries())
		hills.addColorStop(at / 3, color);
	context.fillStyle = hills;
	context.fillRect(0, 0, size.width, size.height);
	context.strokeStyle = "#fff";
	context.lineWidth = 5;
	for (let at = 0; at < 900; at += 45)
		context.strokeRect(at, -10, 20, 360 - at / 3);
	return canvas.transferToImageBitmap();
}

const adjust = (values: Record<string, number>): Pass => ({
	kind: "adjust",
	values: adjustmentsOf(values, 1) as never,
});
const effect = (source: string): Pass => ({
	kind: "kernel",
	source: `vec4 effect(vec2 uv) { ${source} }`,
	time: 1,
	seconds: 1,
	length: 3,
	intensity: 1,
});

test.each<[string, Pass[]]>([
	["colours and sharpness", [adjust({ saturation: 40, sharpness: 80 })]],
	["softness", [adjust({ blur: 60 })]],
	[
		"an effect that looks around, after another look",
		[
			adjust({ brightness: -20 }),
			effect("return getVideoColor(uv + vec2(6.0, 3.0) / uResX);"),
		],
	],
	[
		"an effect that knows the whole picture",
		[effect("return mix(getVideoColor(uv), getSoftColor(uv), length(uv));")],
	],
])("%s: pieces fit together as if they were one", async (_, looks) => {
	const canvas = new PhotoCanvas(new OffscreenCanvas(1, 1));
	canvas.take(await photo());
	canvas.draw({ looks });
	const whole = pixelsOf(canvas.canvas);
	let result = await photo();
	for (const look of looks)
		result = await lookInPieces(canvas, result, look, undefined, 128);
	const pieces = pixelsOf(result);
	canvas.close();
	const apart = whole.map((value, at) => Math.abs(value - Number(pieces[at])));
	const worst = apart.reduce((a, b) => Math.max(a, b), 0);
	expect(worst).toBeLessThan(12);
});

function pixelsOf(image: CanvasImageSource): number[] {
	const canvas = new OffscreenCanvas(size.width, size.height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(image, 0, 0);
	return [...context.getImageData(0, 0, size.width, size.height).data];
}
