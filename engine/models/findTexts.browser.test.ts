import { expect, test } from "vitest";
import { modelEngine } from "../../src/native/modelEngine.ts";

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
	const [line, ...others] = await find(["No parking here"], 15);
	expect(others).toEqual([]);
	const [from, to] = line?.corners ?? [];
	if (!from || !to) throw new Error("The line has no corners");
	const slope = Math.atan2((to.y - from.y) * 600, (to.x - from.x) * 900);
	expect(Math.abs((slope * 180) / Math.PI - 15)).toBeLessThan(3);
});
