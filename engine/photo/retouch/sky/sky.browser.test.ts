import { expect, test } from "vitest";
import { retouch } from "../retouch.ts";

const [width, height] = [120, 80];

function draw(paint: (context: OffscreenCanvasRenderingContext2D) => void) {
	const canvas = new OffscreenCanvas(width, height);
	paint(canvas.getContext("2d") as OffscreenCanvasRenderingContext2D);
	return canvas;
}

/**
 * A sky over the upper half with a cable that looks bluish before it, green ground and a white
 * wall below, and see-through on the right.
 */
const photo = (filter = "none", sky = "#70a8f0", gravel = 0) =>
	createImageBitmap(
		draw((context) => {
			context.filter = filter;
			context.fillStyle = sky;
			context.fillRect(0, 0, 100, height);
			context.fillStyle = "#283c58";
			context.fillRect(91, 0, 1, height / 2);
			context.fillStyle = "#509040";
			context.fillRect(0, height / 2, 100, height);
			context.fillStyle = "#e0e0e0";
			context.fillRect(0, height - 20, 20, 20);
			context.fillStyle = "#305020";
			for (let at = 0; at < gravel; at++)
				context.fillRect((at * 7) % 100, height / 2 + ((at * 11) % 40), 1, 1);
		}),
	);

/** Puts a sky there that is red above and orange at its horizon, or all black. */
async function under(
	sky: "evening" | "night",
	light: number,
	...look: Parameters<typeof photo>
) {
	const mask = draw((context) => {
		context.fillRect(0, 0, width, height / 2);
		context.clearRect(90, 0, 2, height / 2);
	});
	const other = draw((context) => {
		context.fillStyle = sky === "night" ? "#000" : "#c02020";
		context.fillRect(0, 0, width, height);
		if (sky === "night") return;
		context.fillStyle = "#ffa040";
		context.fillRect(0, height * 0.75, width, height);
	});
	const files = {
		// A mask of the same name would be taken for the one before.
		mask: new File([await mask.convertToBlob()], `${sky}${light}${look}`),
		sky: new File([await other.convertToBlob()], "sky"),
	};
	const result = await retouch(
		await photo(...look),
		[{ kind: "sky", mask: files.mask.name, path: "sky", light }],
		async (path) => (path === "sky" ? files.sky : files.mask),
	);
	const shown = draw((context) => context.drawImage(result, 0, 0));
	return (x: number, y: number) => [
		...(shown.getContext("2d")?.getImageData(x, y, 1, 1).data ?? []),
	];
}

test("another sky stands on the horizon, and its light falls on the ground", async () => {
	const evening = await under("evening", 1);
	const [high, low, ground, outside] = [
		...[evening(50, 5), evening(50, 36), evening(50, 70), evening(112, 5)],
	] as [number[], number[], number[], number[]];
	expect(high[0]).toBeGreaterThan(170);
	expect(high[1]).toBeLessThan(60);
	expect(low[1]).toBeGreaterThan(130);
	expect(outside[3]).toBe(0);
	const tint = ([red = 0, , blue = 0]: number[]) => red / blue;
	expect(tint(ground)).toBeGreaterThan((1.3 * 0x50) / 0x40);
	// No wall that the sun shone on stays white.
	expect(tint(evening(8, 70))).toBeGreaterThan(1.9);

	// No sun shines on it any more, but far away it mirrors the sky.
	const [far = 0] = evening(50, 43);
	expect(Math.max(...ground.slice(0, 3))).toBeLessThan(0x90 / 1.4);
	expect(far).toBeGreaterThan(1.2 * (ground[0] ?? 0));

	const night = await under("night", 1);
	expect(Math.max(...night(50, 70).slice(0, 3))).toBeLessThan(0x90 / 1.5);
	// Without its light, the ground is just as before.
	const alone = await under("night", 0);
	const before = [0x50, 0x90, 0x40, 255];
	for (const [at, value] of alone(50, 70).entries())
		expect(Math.abs(value - (before[at] as number))).toBeLessThan(3);
});

test("a photo without colours gets a sky without them", async () => {
	const evening = await under("evening", 1, "grayscale(1)");
	for (const y of [5, 36, 70]) {
		const colors = evening(50, y).slice(0, 3);
		expect(Math.max(...colors) - Math.min(...colors)).toBeLessThan(4);
	}
	expect(evening(50, 36)[0]).toBeGreaterThan(40 + (evening(50, 5)[0] ?? 0));
});

test("rough ground below a white sky brings no grain into another one", async () => {
	const evening = await under("evening", 1, "none", "#fff", 1500);
	const reds = Array.from({ length: 60 }, (_, x) => evening(20 + x, 5)[0] ?? 0);
	expect(Math.max(...reds) - Math.min(...reds)).toBeLessThan(4);
});

test("a cable keeps nothing of the sky that was behind it", async () => {
	const evening = await under("evening", 0);
	const [beside, cable, sky] = [
		...[evening(90, 8), evening(91, 8), evening(70, 8)],
	] as [number[], number[], number[]];
	const difference = (a: number[], b: number[]) =>
		Math.max(...a.map((part, at) => Math.abs(part - (b[at] as number))));
	expect(difference(beside, sky)).toBeLessThan(12);
	const [red = 0, green = 0, blue = 0] = cable;
	expect(difference([red, blue], [green, green])).toBeLessThan(12);
	expect(green).toBeLessThan(70);
});
