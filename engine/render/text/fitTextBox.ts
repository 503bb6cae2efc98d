import { breakWords } from "./breakWords.ts";

/** Width of words at a font size of 1. */
type MeasureWidth = (words: string) => number;

export const boxLineHeight = 1.1;

/** Breaks words where a line is full; a word that is longer than a line sticks out. */
export function wrapWords(
	text: string,
	lineWidth: number,
	measure: MeasureWidth,
): string[] {
	return text.split(/\r\n|[\r\n]/).flatMap((paragraph) => {
		const lines: string[] = [];
		let line = "";
		for (const piece of breakWords(paragraph)) {
			if (line && measure((line + piece).trimEnd()) > lineWidth) {
				lines.push(line.trimEnd());
				line = piece;
			} else line += piece;
		}
		return [...lines, line.trimEnd()];
	});
}

function fits(
	text: string,
	size: number,
	box: { width: number; height: number },
	measure: MeasureWidth,
): boolean {
	const lineWidth = box.width / size;
	const lines = wrapWords(text, lineWidth, measure);
	return (
		lines.length * boxLineHeight * size <= box.height &&
		lines.every((line) => measure(line) <= lineWidth)
	);
}

/** The largest font size at which words fit into a box, at least 1. */
export function fitTextBox(
	text: string,
	box: { width: number; height: number },
	measure: MeasureWidth,
): number {
	if (!fits(text, 1, box, measure)) return 1;
	let low = 1;
	let high = Math.min(Math.max(1, box.height), 10_000);
	for (let halving = 0; halving < 14; halving++) {
		const middle = (low + high) / 2;
		if (fits(text, middle, box, measure)) low = middle;
		else high = middle;
	}
	return low;
}
