/*
 * Lifts painted subjects off painted walls and checks the colours at their rims, where wall and
 * subject mix or are hard to tell apart.
 */
import { expect, test } from "vitest";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { liftSubject } from "./liftSubject.ts";

const size = { width: 400, height: 200 };
const red = [200, 60, 40] as const;
const green = [40, 200, 60] as const;

/** A red subject on the left of a green wall, whose colour runs over its edge. */
async function photoOf(spill: number) {
	const { canvas, context } = readableCanvas(size);
	for (let x = 0; x < size.width; x++) {
		// Stays at 1 up to the edge at 200 and falls to 0 `spill` pixels beyond it. The last
		// `spill` columns of the subject are thus half wall; with a spill of 5, column 203 has a
		// share of 0.4 and is one fifth red.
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
		// The mask covers the mixed columns as well, so their colour has to be cleaned of the
		// wall.
		mask.context.fillRect(0, 0, 200, size.height);
		const subject = await liftSubject(await photoOf(spill), mask.canvas);
		const { context } = readableCanvas(size);
		context.drawImage(subject, 0, 0);
		const { data } = context.getImageData(0, 100, 200, 1);
		// All rows are alike, so one is enough. A column left half mixed would be off by 80 in red
		// and fail; the outermost one is not looked at.
		for (let x = 0; x < 199; x++)
			for (const [part, value] of red.entries())
				expect(Math.abs((data[x * 4 + part] as number) - value)).toBeLessThan(
					35,
				);
	},
);

test("leaves dark hair dark, before a wall that is nearly as dark", async () => {
	const { canvas, context } = readableCanvas(size);
	const paint = (color: string, radius: number) => {
		context.fillStyle = color;
		context.beginPath();
		context.arc(200, 100, radius, 0, 2 * Math.PI);
		context.fill();
	};
	context.fillStyle = "rgb(40 40 110)";
	context.fillRect(0, 0, size.width, size.height);
	// The lighter disc painted over this one leaves a ring of hair 5 pixels wide.
	paint("rgb(28 20 20)", 60);
	paint("rgb(215 160 130)", 55);
	const mask = readableCanvas(size);
	mask.context.arc(200, 100, 60, 0, 2 * Math.PI);
	mask.context.fill();
	const photo = await createImageBitmap(canvas);
	const subject = await liftSubject(photo, mask.canvas);
	const seen = readableCanvas(size).context;
	seen.drawImage(subject, 0, 0);
	// Half of the rim of hair, on the left, on the right and above.
	for (const [x, y] of [
		[142, 100],
		[257, 100],
		[200, 42],
	] as const) {
		// Hair has a red of 28 and skin one of 215, so a rim that takes on the skin's colour
		// exceeds the limit.
		const [red = 255] = seen.getImageData(x, y, 1, 1).data;
		expect(red).toBeLessThan(60);
	}
});
