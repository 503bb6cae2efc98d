import { expect, test } from "vitest";
import { presets } from "../../../../content/presets/lighting/presets.ts";
import { retouch } from "../retouch.ts";

const [width, height] = [90, 60];
const draw = (...colors: readonly string[]) => {
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	for (const [at, color] of colors.entries()) {
		context.fillStyle = color;
		context.fillRect(0, (at * height) / colors.length, width, height);
	}
	return canvas;
};

/** The middle of sky, snow and shade, where nothing stands out. */
async function landscapeIn(light: keyof typeof presets.lighting) {
	const photo = draw("#3a70b8", "#d8d8d8", "#303030");
	const mask = new File([await draw("#fff").convertToBlob()], "all");
	const { retouch: plan } = presets.lighting[light];
	const result = await retouch(
		await createImageBitmap(photo),
		[{ kind: "relight", mask: "all", faces: [], plan, value: 100 }],
		async () => mask,
	);
	const context = draw().getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(result, 0, 0);
	return [10, 30, 50].map((y) => {
		const [red = 0, green = 0, blue = 0] = context.getImageData(
			width / 2,
			y,
			1,
			1,
		).data;
		return { red, green, blue, light: red + green + blue };
	}) as [Color, Color, Color];
}
type Color = Record<"red" | "green" | "blue" | "light", number>;

test("evening warms a landscape's bright places and leaves its sky blue; the moon cools and darkens it", async () => {
	const [sky, snow, shade] = await landscapeIn("goldenHour");
	expect(sky.blue).toBeGreaterThan(sky.red * 1.3);
	expect(snow.red).toBeGreaterThan(snow.blue * 1.1);
	expect(snow.light).toBeGreaterThan(0xd8 * 3 * 0.85);
	expect(shade.light).toBeLessThan(0x30 * 3 * 1.5);
	const [, moonlit] = await landscapeIn("moonlight");
	expect(moonlit.blue).toBeGreaterThan(moonlit.red * 1.1);
	expect(moonlit.light).toBeLessThan(0xd8 * 3 * 0.85);
});
