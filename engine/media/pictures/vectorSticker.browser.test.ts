import { expect, test } from "vitest";
import { openMedia } from "../openMedia.ts";

const size = 128;

async function shippedStickers(): Promise<[name: string, text: string][]> {
	const index = await (await fetch("/asset-index.json")).json();
	const paths = (Array.isArray(index) ? index : Object.keys(index)) as string[];
	return Promise.all(
		paths
			.filter((path) => /\/stickers\/[^/]+\.svg$/.test(path))
			.map(
				async (path): Promise<[string, string]> => [
					path,
					await (await fetch(`/${path}`)).text(),
				],
			),
	);
}

function pixelsOf(image: CanvasImageSource): Uint8ClampedArray {
	const canvas = new OffscreenCanvas(size, size);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#888";
	context.fillRect(0, 0, size, size);
	context.drawImage(image, 0, 0, size, size);
	return context.getImageData(0, 0, size, size).data;
}

async function drawnByEngine(text: string, timeSec = 0) {
	const media = await openMedia(new Blob([text]));
	const picture = await media.pictures()?.frameAt(timeSec);
	const pixels = pixelsOf(picture?.image as ImageBitmap);
	picture?.close();
	media.close();
	return { pixels, info: media.info };
}

async function drawnByBrowser(text: string) {
	const url = URL.createObjectURL(new Blob([text], { type: "image/svg+xml" }));
	const image = new Image();
	image.src = url;
	await image.decode();
	const pixels = pixelsOf(image);
	URL.revokeObjectURL(url);
	return pixels;
}

function difference(a: Uint8ClampedArray, b: Uint8ClampedArray): number {
	return (
		a.reduce((sum, value, i) => sum + Math.abs(value - (b[i] ?? 0)), 0) /
		a.length
	);
}

test("every sticker looks in the film as it does in the panel, and half of them move", async () => {
	const stickers = await shippedStickers();
	expect(stickers.length).toBeGreaterThanOrEqual(200);
	const faults: string[] = [];
	let moving = 0;
	for (const [path, text] of stickers) {
		const still = text.replace(/<animate[^>]*\/>/g, "");
		const [engine, browser] = await Promise.all([
			drawnByEngine(still),
			drawnByBrowser(still),
		]);
		const away = difference(engine.pixels, browser);
		if (away > 1.5) faults.push(`${path} differs by ${away.toFixed(1)}`);
		if (!text.includes("<animate")) continue;
		moving++;
		const { info } = engine;
		const begin = await drawnByEngine(text, 0);
		const again = await drawnByEngine(text, info.duration);
		const moments = await Promise.all(
			[0.2, 0.35, 0.55].map((part) =>
				drawnByEngine(text, info.duration * part),
			),
		);
		if (difference(begin.pixels, again.pixels) > 0)
			faults.push(`${path} does not repeat`);
		if (moments.every(({ pixels }) => difference(begin.pixels, pixels) < 0.2))
			faults.push(`${path} hardly moves`);
	}
	expect(faults.join("\n")).toBe("");
	expect(moving).toBeGreaterThanOrEqual(stickers.length / 2);
});
