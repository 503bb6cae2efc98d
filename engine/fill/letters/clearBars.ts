import { readMask } from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import {
	type Box,
	clearBarUnder,
	liftVeil,
	Pairs,
	pairsAround,
} from "./clearBar.ts";

/** Texts in one line are parted by so wide a gap, by its height. */
const widestGap = 2;
/** So much of what earlier pictures have told of a bar still counts. */
const rememberedShare = 0.98;
/** A bar's edge is neither bar nor ground, so many pixels wide. */
const softEdge = 4;
/** So much around a bar is looked at. */
const aroundBarPixels = 4;

interface Bar {
	/** What is looked at of the picture. */
	part: Box;
	/** The bar and the letters in it. */
	box: Box;
	letters: Uint8Array;
	/** What is known of it by now. */
	pairs: Pairs;
}

/**
 * The half-clear bars below a film's letters. They hide nothing: what is behind them is only
 * darker or lighter, and can be shown as it was.
 */
export class ClearBars {
	readonly #bars: readonly Bar[];

	/** `mask` covers the letters in `picture`. */
	constructor(picture: ImageBitmap, mask: OffscreenCanvas) {
		const { width, height } = picture;
		const { context } = readableCanvas(picture);
		context.drawImage(picture, 0, 0);
		const pixels = context.getImageData(0, 0, width, height);
		const letters = readMask(mask, picture).alpha;
		const under = (line: Box) => clearBarUnder(pixels, letters, line) ?? [];
		const lines = linesIn(letters, width);
		const own = lines.flatMap(under);
		// Several lines may share one.
		const all =
			own.length || lines.length < 2 ? own : [under(hullOf(lines))].flat();
		this.#bars = all.map((box) => {
			const part = {
				left: Math.max(0, box.left - aroundBarPixels),
				top: Math.max(0, box.top - aroundBarPixels),
				right: Math.min(width, box.right + aroundBarPixels),
				bottom: Math.min(height, box.bottom + aroundBarPixels),
			};
			return {
				part,
				box: {
					left: box.left - part.left,
					top: box.top - part.top,
					right: box.right - part.left,
					bottom: box.bottom - part.top,
				},
				letters: cut(letters, width, part),
				pairs: new Pairs(),
			};
		});
	}
	/** The same mask, and the edges of the bars. */
	withEdges(mask: OffscreenCanvas): OffscreenCanvas {
		if (!this.#bars.length) return mask;
		const { canvas, context } = readableCanvas(mask);
		context.drawImage(mask, 0, 0);
		context.lineWidth = softEdge;
		for (const { part, box } of this.#bars)
			context.strokeRect(
				part.left + box.left,
				part.top + box.top,
				box.right - box.left,
				box.bottom - box.top,
			);
		return canvas;
	}

	/** Takes them from the next picture of the film, in which they are. */
	lift(picture: ImageBitmap): ImageBitmap | OffscreenCanvas {
		if (!this.#bars.length) return picture;
		const { canvas, context } = readableCanvas(picture);
		context.drawImage(picture, 0, 0);
		for (const { part, box, letters, pairs } of this.#bars) {
			const { left, top, right, bottom } = part;
			const pixels = context.getImageData(
				left,
				top,
				right - left,
				bottom - top,
			);
			pairs.learn(pairsAround(pixels, letters, box), rememberedShare);
			liftVeil(pixels, box, pairs.veil());
			context.putImageData(pixels, left, top);
		}
		return canvas;
	}
}

/** The boxes of the lines that letters are in. */
function linesIn(letters: Uint8Array, width: number): Box[] {
	const height = letters.length / width;
	const lines: Box[] = [];
	const isRow = (y: number) =>
		letters.subarray(y * width, (y + 1) * width).some((covers) => covers);
	for (const [top, bottom] of runsOf(height, isRow, 1)) {
		const isColumn = (x: number) => {
			for (let y = top; y < bottom; y++)
				if (letters[y * width + x]) return true;
			return false;
		};
		const gap = widestGap * (bottom - top);
		for (const [left, right] of runsOf(width, isColumn, gap))
			lines.push({ left, top, right, bottom });
	}
	return lines;
}

/** From where to where something is, but for shorter gaps. */
function runsOf(
	length: number,
	isThere: (at: number) => boolean,
	gap: number,
): [from: number, to: number][] {
	const runs: [number, number][] = [];
	for (let at = 0; at < length; at++) {
		if (!isThere(at)) continue;
		const last = runs.at(-1);
		if (last && at - last[1] < gap) last[1] = at + 1;
		else runs.push([at, at + 1]);
	}
	return runs;
}

const hullOf = (boxes: readonly Box[]): Box => ({
	left: Math.min(...boxes.map(({ left }) => left)),
	top: Math.min(...boxes.map(({ top }) => top)),
	right: Math.max(...boxes.map(({ right }) => right)),
	bottom: Math.max(...boxes.map(({ bottom }) => bottom)),
});

function cut(letters: Uint8Array, width: number, part: Box): Uint8Array {
	const { left, top, right, bottom } = part;
	const across = right - left;
	const own = new Uint8Array(across * (bottom - top));
	for (let y = top; y < bottom; y++)
		own.set(
			letters.subarray(y * width + left, y * width + right),
			(y - top) * across,
		);
	return own;
}
