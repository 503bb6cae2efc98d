import { expect, test } from "vitest";
import { modelEngine } from "../../../src/native/modelEngine.ts";

/** A sign on a wall, turned by so many degrees; each word has its colour. */
function wall(words: readonly string[], degrees: number): ImageBitmap {
	const canvas = new OffscreenCanvas(900, 600);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#a08c78";
	context.fillRect(0, 0, 900, 600);
	context.translate(450, 300);
	context.rotate((degrees * Math.PI) / 180);
	context.font = "bold 54px sans-serif";
	context.textAlign = "center";
	context.fillStyle = "#fff";
	for (const [row, word] of words.entries())
		context.fillText(word, 0, row * 160 - 80);
	return canvas.transferToImageBitmap();
}

test("finds lines of text and how they lie, and none on a bare wall", async () => {
	const find = (words: readonly string[], degrees: number) =>
		modelEngine.calls.findTexts(wall(words, degrees));
	expect(await find([], 0)).toEqual([]);
	expect(await find(["No parking", "Private road"], 0)).toHaveLength(2);
	for (const degrees of [15, -40]) {
		const [line, ...others] = await find(["Happy days"], degrees);
		expect(others).toEqual([]);
		const [from, to] = line?.corners ?? [];
		if (!from || !to) throw new Error("The line has no corners");
		const slope = Math.atan2((to.y - from.y) * 600, (to.x - from.x) * 900);
		expect(Math.abs((slope * 180) / Math.PI - degrees)).toBeLessThan(3);
	}
});

test("finds texts that run up, down or letter by letter over the sky of a photo", async () => {
	const canvas = new OffscreenCanvas(900, 600);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const sky = context.createLinearGradient(0, 0, 0, 600);
	sky.addColorStop(0, "#5a9ad8");
	sky.addColorStop(1, "#a8d0ee");
	context.fillStyle = sky;
	context.fillRect(0, 0, 900, 600);
	context.fillStyle = "#fff";
	context.font = "bold 54px sans-serif";
	context.textAlign = "center";
	for (const [x, quarters] of [
		[150, 1],
		[450, -1],
	] as const) {
		context.setTransform(1, 0, 0, 1, x, 300);
		context.rotate((quarters * Math.PI) / 2);
		context.fillText("Holidays", 0, 0);
	}
	context.resetTransform();
	for (const [row, letter] of [..."SUMMER"].entries())
		context.fillText(letter, 750, 140 + row * 62);
	const picture = canvas.transferToImageBitmap();
	const found = await modelEngine.calls.findTexts(picture, undefined, "photo");
	expect(found.map(({ letters }) => letters !== undefined)).toEqual([
		true,
		true,
		true,
	]);
});

test.each([
	["a word as large as the picture", ["SALE"], 300],
	["letters far apart", ["H E L L O"], 150],
	["a title over a small line", ["Holiday", "by the sea"], 190],
])("finds %s", async (_name, lines, size) => {
	const canvas = new OffscreenCanvas(900, 600);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const sky = context.createLinearGradient(0, 0, 0, 600);
	sky.addColorStop(0, "#235");
	sky.addColorStop(1, "#578");
	context.fillStyle = sky;
	context.fillRect(0, 0, 900, 600);
	context.fillStyle = "#fff";
	context.textAlign = "center";
	for (const [row, line] of lines.entries()) {
		context.font = `bold ${row ? 40 : size}px sans-serif`;
		context.fillText(line, 450, 350 + row * 110);
	}
	const picture = canvas.transferToImageBitmap();
	expect(await modelEngine.calls.findTexts(picture)).toHaveLength(lines.length);
});

test("takes round things for no letters", async () => {
	const canvas = new OffscreenCanvas(900, 600);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#8a3b1e";
	context.fillRect(0, 0, 900, 600);
	for (const [color, radius] of [
		["#fff", 200],
		["#c98a4b", 160],
	] as const) {
		context.fillStyle = color;
		context.beginPath();
		context.ellipse(450, 300, radius, radius * 0.9, 0, 0, 7);
		context.fill();
	}
	const picture = canvas.transferToImageBitmap();
	expect(await modelEngine.calls.findTexts(picture)).toEqual([]);
});
