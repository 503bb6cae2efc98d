import { expect, test } from "vitest";
import { readableCanvas } from "../media/readableCanvas.ts";
import { liftSubject } from "./liftSubject.ts";

const size = { width: 400, height: 200 };
const red = [200, 60, 40] as const;
const green = [40, 200, 60] as const;

/** A red subject on the left of a green wall, whose colour runs over its edge. */
async function photoOf(spill: number) {
	const { canvas, context } = readableCanvas(size);
	for (let x = 0; x < size.width; x++) {
		const share = Math.min(1, Math.max(0, (200 + spill - x) / spill));
		const color = red.map((part, at) => {
			const other = green[at] as number;
			return x < 200 - spill
				? part
				: share * part * 0.5 + (1 - share * 0.5) * other;
		});
		context.fillStyle = `rgb(${color.map(Math.round).join(" ")})`;
		context.fillRect(x, 0, 1, size.height);
	}
	return createImageBitmap(canvas);
}

test.each([1, 2, 5])(
	"leaves no rim of the wall behind, %i pixels wide",
	async (spill) => {
		const mask = readableCanvas(size);
		mask.context.fillRect(0, 0, 200, size.height);
		const subject = await liftSubject(await photoOf(spill), mask.canvas);
		const { context } = readableCanvas(size);
		context.drawImage(subject, 0, 0);
		const { data } = context.getImageData(0, 100, 200, 1);
		for (let x = 0; x < 199; x++)
			for (const [part, value] of red.entries())
				expect(Math.abs((data[x * 4 + part] as number) - value)).toBeLessThan(
					35,
				);
	},
);
