import { expect, test } from "vitest";
import { bokeh } from "./bokeh.ts";

const side = 400;

test("spreads a light evenly, in the shape of the lens and upright", async () => {
	const canvas = new OffscreenCanvas(side, side);
	const context = canvas.getContext("2d", {
		willReadFrequently: true,
	}) as OffscreenCanvasRenderingContext2D;
	const nobody = new File([await canvas.convertToBlob()], "nobody.png");
	context.fillRect(0, 0, side, side);
	context.fillStyle = "#fff";
	context.fillRect(side / 2 - 2, side / 2 - 2, 4, 4);
	const seen = await bokeh(
		await createImageBitmap(canvas),
		{ mask: nobody.name, shape: "heart", strength: 1 },
		async () => nobody,
		false,
	);
	context.drawImage(seen, 0, 0);
	const { data } = context.getImageData(0, 0, side, side);
	/** Below the light's middle, in the spot's radii. */
	const rowAt = (below: number) => {
		const y = Math.round(side / 2 + below * 0.035 * side);
		return Array.from(
			{ length: side },
			(_, x) => data[(y * side + x) * 4] as number,
		);
	};
	const [above, middle, tip] = [-0.4, 0, 0.6].map(rowAt) as [
		...[number[], number[], number[]],
	];
	const lit = (row: number[]) =>
		row.filter((light) => light > Math.max(...middle) / 2);
	expect(lit(middle).length).toBeGreaterThan(16);
	expect(lit(tip).length).toBeLessThan(0.7 * lit(above).length);
	const inside = middle.slice(side / 2 - 6, side / 2 + 6);
	expect(Math.min(...inside)).toBeGreaterThan(0.9 * Math.max(...inside));
});
