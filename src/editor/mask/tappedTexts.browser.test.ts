/*
 * Compares what taps on texts select with the pixels of a drawn title. The first test draws the
 * title, has its lines found, selects them all, taps each one away and adds them all again. The
 * second gives corners by hand and expects errors and an empty mask.
 */
import { expect, test } from "vitest";
import { readMask } from "../../../engine/mask/maskPicture.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { modelEngine } from "../../native/modelEngine.ts";
import { Mask } from "./mask.ts";
import { middleOf, TappedTexts } from "./tappedTexts.ts";

/**
 * As large as the drawn canvas, so that one index means the same pixel in the mask and in the
 * picture.
 */
const size = { width: 900, height: 600 };

/** A slanting title on a wall. */
function title(words: string, size: number): OffscreenCanvas {
	const canvas = new OffscreenCanvas(900, 600);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#706050";
	context.fillRect(0, 0, 900, 600);
	// Moving the origin first makes the title turn around the middle of the picture.
	context.translate(450, 300);
	context.rotate(0.2);
	context.font = `bold ${size}px sans-serif`;
	context.textAlign = "center";
	context.fillStyle = "#fff";
	context.fillText(words, 0, size / 3);
	return canvas;
}

test.each([
	["a title's", "No parking here", 70],
	["a very large title's", "Holiday", 190],
])(
	"selects %s letters but not the wall between, and lets them stay",
	async (_name, words, letterSize) => {
		const picture = title(words, letterSize);
		// The bitmap is a copy, so the canvas can still be read below.
		const texts = await modelEngine.calls.findTexts(
			await createImageBitmap(picture),
		);
		const mask = new Mask(size);
		const taps = new TappedTexts(mask, texts);
		taps.selectAll();
		const { alpha } = readMask(mask.canvas, size);
		const context = picture.getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		// This is the context that `title` has moved and turned, and `isPointInPath` would apply
		// that to the boxes as well.
		context.resetTransform();
		const { data } = context.getImageData(0, 0, size.width, size.height);
		// Blue is 80 on the wall and 255 in the letters, so above 90 even faint edges of letters
		// count.
		const isLetter = (at: number) => (data[at * 4 + 2] as number) > 90;
		expect(alpha.filter((value, at) => !value && isLetter(at))).toHaveLength(0);
		const boxes = new Path2D();
		for (const { corners } of texts)
			for (const [at, { x, y }] of corners.entries())
				boxes[at ? "lineTo" : "moveTo"](x * size.width, y * size.height);
		const isInBox = (at: number) =>
			context.isPointInPath(
				boxes,
				at % size.width,
				Math.floor(at / size.width),
			);
		const whole = alpha.filter((_, at) => isInBox(at)).length;
		// Filling the boxes whole would give all of `whole`; staying under 85% shows that wall
		// between the letters is left out.
		expect(alpha.filter((value) => value).length).toBeLessThan(whole * 0.85);
		// A tap on a selected text takes it out again, so one tap for each leaves nothing.
		for (const text of texts) await taps.tap(middleOf(text));
		expect(mask.isEmpty.value).toBe(true);
		taps.addAll();
		expect(readMask(mask.canvas, size).alpha).toEqual(alpha);
	},
);

test("leaves what lies behind a text whose letters can't be told from it, and says so, as of taps beside it", async () => {
	const mask = new Mask(size);
	const corners = [
		{ x: 0.2, y: 0.4 },
		{ x: 0.8, y: 0.4 },
		{ x: 0.8, y: 0.6 },
		{ x: 0.2, y: 0.6 },
	];
	const taps = new TappedTexts(mask, [{ corners }]);
	// Nothing is thrown here, though the letters are unclear; `tap` and `addAll` do throw.
	taps.selectAll();
	await expect(taps.tap({ x: 0.5, y: 0.5 })).rejects.toThrow(
		appStrings.unclearLetters,
	);
	expect(() => taps.addAll()).toThrow(appStrings.unclearLetters);
	// The box ends at y = 0.6, so this tap misses it and gets the other message.
	await expect(taps.tap({ x: 0.5, y: 0.8 })).rejects.toThrow(
		appStrings.noTextFound,
	);
	expect(mask.isEmpty.value).toBe(true);
});
