import { expect, test } from "vitest";
import { drawTexts } from "./drawTexts.ts";

/** Where there is ink on a black photo, in its pixels. */
async function inkOf(text: string, rotation: number) {
	const photo = new OffscreenCanvas(400, 200);
	const ground = photo.getContext("2d");
	ground?.fillRect(0, 0, 400, 200);
	const fonts = "/packages/gui_editor/assets/text_overlay/fonts";
	const image = await drawTexts(
		photo.transferToImageBitmap(),
		{
			// Half as large on the screen.
			width: 200,
			height: 100,
			items: [
				{
					text,
					rotation,
					x: 100,
					y: 50,
					width: 80,
					height: 20,
					fontPath: `${fonts}/Anton.ttf`,
					fallbackFonts: [],
					look: { color: "#ffffff" },
				},
			],
		},
		async (path) => new File([await (await fetch(path)).blob()], path),
	);
	const context = new OffscreenCanvas(400, 200).getContext("2d");
	context?.drawImage(image, 0, 0);
	const { data } = context?.getImageData(0, 0, 400, 200) ?? { data: [] };
	const xs: number[] = [];
	const ys: number[] = [];
	for (let at = 0; at < data.length / 4; at++)
		if ((data[at * 4] as number) > 128) {
			xs.push(at % 400);
			ys.push(Math.floor(at / 400));
		}
	const span = (values: number[]) =>
		[values, values].map((all, i) =>
			all.reduce((a, b) => (i ? Math.max(a, b) : Math.min(a, b)), i ? 0 : 999),
		);
	return { x: span(xs) as [number, number], y: span(ys) as [number, number] };
}

test("words fill their box in the photo's own size, also when it is turned", async () => {
	const { x, y } = await inkOf("WWWWWWWWWWWW", 0);
	expect(x[0]).toBeGreaterThanOrEqual(118);
	expect(x[1]).toBeLessThanOrEqual(282);
	expect(x[1] - x[0]).toBeGreaterThan(140);
	expect((y[0] + y[1]) / 2).toBeCloseTo(100, -1);

	const turned = await inkOf("WWWWWWWWWWWW", Math.PI / 2);
	expect(turned.y[1] - turned.y[0]).toBeGreaterThan(140);
	expect(turned.x[1] - turned.x[0]).toBeLessThan(40);
});
