/*
 * Relights small drawn photos through `retouch` at full strength and checks single pixels of the
 * result. `draw` paints the photos as well as their masks; `lit` joins both with a preset and
 * reads the colours back. The landscape's mask covers everything, so it is lit as a place, while
 * the other masks leave a part free and test a subject apart from what is behind it.
 */
import { expect, test } from "vitest";
import { presets } from "../../../../content/presets/lighting/presets.ts";
import { retouch } from "../retouch.ts";

const [width, height] = [90, 60];

/** Areas of one colour each: where they lie, and how they are filled. */
type Area = readonly [x: number, y: number, width: number, height: number];

/**
 * Later areas lie over earlier ones. Without areas the canvas stays see-through, which `lit` uses
 * to read the result.
 */
function draw(...areas: readonly (readonly [string, ...Area])[]) {
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	for (const [color, ...area] of areas) {
		context.fillStyle = color;
		context.fillRect(...area);
	}
	return canvas;
}

/** A photo in another light, with what its mask covers: the colours at some places. */
async function lit(
	light: keyof typeof presets.lighting,
	photo: OffscreenCanvas,
	mask: OffscreenCanvas,
	places: readonly (readonly [x: number, y: number])[],
) {
	const file = new File([await mask.convertToBlob()], "mask");
	const { retouch: plan } = presets.lighting[light];
	// A path of its own for each call, so that no two masks share a name.
	const path = `mask ${crypto.randomUUID()}`;
	const result = await retouch(
		await createImageBitmap(photo),
		[{ kind: "relight", mask: path, faces: [], plan, value: 100 }],
		async () => file,
	);
	const context = draw().getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(result, 0, 0);
	return places.map(([x, y]) => {
		const { data } = context.getImageData(x, y, 1, 1);
		const [red = 0, green = 0, blue = 0] = data;
		return { red, green, blue, light: red + green + blue };
	}) as [Color, Color, Color];
}
type Color = Record<"red" | "green" | "blue" | "light", number>;

/** The middle of sky, snow and shade, where nothing stands out. */
const landscapeIn = (light: keyof typeof presets.lighting) =>
	lit(
		light,
		draw(
			["#3a70b8", 0, 0, width, 20],
			["#d8d8d8", 0, 20, width, 20],
			["#303030", 0, 40, width, 20],
		),
		draw(["#fff", 0, 0, width, height]),
		[
			[45, 10],
			[45, 30],
			[45, 50],
		],
	);

test("evening warms a landscape's bright places and leaves its sky blue", async () => {
	const [sky, snow, shade] = await landscapeIn("goldenHour");
	expect(sky.blue).toBeGreaterThan(sky.red * 1.3);
	// The snow starts out grey, so red above blue can only come from the new light.
	expect(snow.red).toBeGreaterThan(snow.blue * 1.1);
	// It starts at 216 * 3 = 648 and has to keep about 551 of that.
	expect(snow.light).toBeGreaterThan(0xd8 * 3 * 0.85);
	// The shade starts at 144 and has to stay below 216, or the light would lie on it like a veil.
	expect(shade.light).toBeLessThan(0x30 * 3 * 1.5);
});

test.each(Object.keys(presets.lighting) as (keyof typeof presets.lighting)[])(
	"before a bright wall a black thing stays black and a red one red: %s",
	async (light) => {
		const [left, right] = [
			[10, 15, 30, 30],
			[50, 15, 30, 30],
		] as const;
		const [black, red] = await lit(
			light,
			draw(
				["#d8d8d8", 0, 0, width, height],
				["#0c0c0c", ...left],
				["#e01c04", ...right],
			),
			draw(["#fff", ...left], ["#fff", ...right]),
			[
				[25, 30],
				[65, 30],
			],
		);
		expect(black.light).toBeLessThan(3 * 40);
		// The red thing starts with red 224 and green 28, a share of 0.125, which leaves room for
		// coloured lamps but not for a pale or brown result.
		expect(Math.max(red.green, red.blue)).toBeLessThan(red.red * 0.55);
	},
);

test("dark hair before a dark wall gets no outline", async () => {
	const middle = width / 2;
	// The 21 places lie in one row from 35 to 55, across the mask's edge at 45.
	const across = await lit(
		"softbox",
		draw(["#242020", 0, 0, width, height]),
		draw(["#fff", 0, 0, middle, height]),
		Array.from({ length: 21 }, (_, at) => [middle - 10 + at, 30] as const),
	);
	// After `slice(1)` the index `at` points to the left neighbour. Each step sums three channels,
	// so the limit of 6 allows about 2 for each.
	const steps = across
		.slice(1)
		.map(({ light }, at) => Math.abs(light - (across[at] as Color).light));
	expect(Math.max(...steps)).toBeLessThan(6);
});
