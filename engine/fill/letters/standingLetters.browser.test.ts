/*
 * Asks one StandingLetters about four pictures in turn: black text on a grey and on an orange
 * ground, then both grounds bare. It adapts to the pictures in which it finds the letters, so the
 * order of the calls counts.
 */
import { expect, test } from "vitest";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { StandingLetters } from "./standingLetters.ts";

test("knows thin letters when something else is behind them, and when they are gone", () => {
	const size = { width: 1280, height: 720 };
	const write = (context: OffscreenCanvasRenderingContext2D) => {
		context.font = "bold 26px sans-serif";
		context.fillText("recorded in april", 400, 600);
	};
	const mask = readableCanvas(size);
	// Half of the stroke falls outside the outlines, so the mask is wider than the text.
	mask.context.lineWidth = 3;
	mask.context.font = "bold 26px sans-serif";
	mask.context.strokeText("recorded in april", 400, 600);
	write(mask.context);
	const sceneOn = (ground: string, hasText = true) => {
		const { canvas, context } = readableCanvas(size);
		context.fillStyle = ground;
		context.fillRect(0, 0, size.width, size.height);
		context.fillStyle = "#000";
		if (hasText) write(context);
		return canvas.transferToImageBitmap();
	};
	const letters = new StandingLetters(sceneOn("#ccc"), mask.canvas);
	expect(letters.areIn(sceneOn("#ccc"))).toBe(true);
	expect(letters.areIn(sceneOn("#b80"))).toBe(true);
	expect(letters.areIn(sceneOn("#ccc", false))).toBe(false);
	// Red differs from black by 187 levels here, where only less than 40 counts as the same.
	expect(letters.areIn(sceneOn("#b80", false))).toBe(false);
});
