import { type breakWords, fitBreaking } from "./breakWords.ts";
import { startsRightToLeft } from "./placeLetters.ts";

/** Width of words at a font size of 1. */
type MeasureWidth = (words: string) => number;

export const boxLineHeight = 1.1;

interface BoxLine {
	text: string;
	/** As the paragraph begins that it is a part of. */
	isRightToLeft: boolean;
}

/** Breaks words where a line is full; a piece that is longer than a line sticks out. */
function wrapWords(
	text: string,
	lineWidth: number,
	measure: MeasureWidth,
	piecesOf: typeof breakWords,
): BoxLine[] {
	return text.split(/\r\n|[\r\n]/).flatMap((paragraph) => {
		const lines: string[] = [];
		let line = "";
		for (const piece of piecesOf(paragraph)) {
			if (line && measure((line + piece).trimEnd()) > lineWidth) {
				lines.push(line.trimEnd());
				line = piece;
			} else line += piece;
		}
		const isRightToLeft = startsRightToLeft(paragraph);
		return [...lines, line.trimEnd()].map((text) => ({ text, isRightToLeft }));
	});
}

/**
 * The largest font size at which words fit into a box, at least 1, and their lines. With `ease`
 * they stay that much below it.
 */
export function fitTextBox(
	text: string,
	box: { width: number; height: number },
	measure: MeasureWidth,
	ease = 1,
): { size: number; lines: BoxLine[] } {
	return fitBreaking(
		text,
		(piecesOf) => {
			const linesAt = (size: number) =>
				wrapWords(text, box.width / size, measure, piecesOf);
			const size = largest(box, measure, linesAt) * ease;
			return { size, lines: linesAt(size) };
		},
		({ size }) => size,
	);
}

function largest(
	box: { width: number; height: number },
	measure: MeasureWidth,
	linesAt: (size: number) => BoxLine[],
): number {
	const fits = (size: number) => {
		const lines = linesAt(size);
		return (
			lines.length * boxLineHeight * size <= box.height &&
			lines.every(({ text }) => measure(text) <= box.width / size)
		);
	};
	if (!fits(1)) return 1;
	let low = 1;
	let high = Math.min(Math.max(1, box.height), 10_000);
	for (let halving = 0; halving < 14; halving++) {
		const middle = (low + high) / 2;
		if (fits(middle)) low = middle;
		else high = middle;
	}
	return low;
}
