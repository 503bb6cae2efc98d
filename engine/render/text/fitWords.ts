/** Width of words at a font size of 1. */
export type MeasureWords = (words: string) => number;

export interface FittedWords {
	lines: string[];
	size: number;
}

const mostLines = 6;

/**
 * Breaks words into the lines that let them be largest inside an area, but never larger
 * than designed. Line breaks that the user made are kept.
 */
export function fitWords(
	words: string,
	area: { width: number; height: number },
	design: { size: number; lineHeight: number },
	measure: MeasureWords,
): FittedWords {
	const paragraphs = words.split(/\r\n|[\r\n]/);
	let best: FittedWords = { lines: paragraphs, size: 0 };
	for (let perParagraph = 1; perParagraph <= mostLines; perParagraph++) {
		const lines = paragraphs.flatMap((paragraph) =>
			breakEvenly(paragraph, perParagraph, measure),
		);
		const widest = Math.max(...lines.map(measure), 1e-6);
		const size = Math.min(
			design.size,
			area.width / widest,
			area.height / (lines.length * design.lineHeight),
		);
		if (size > best.size * 1.001) best = { lines, size };
	}
	return best;
}

/** At most `count` lines whose widths are as equal as the words allow. */
export function breakEvenly(
	text: string,
	count: number,
	measure: MeasureWords,
): string[] {
	const words = text.trim().split(/\s+/);
	const lines: string[] = [];
	let line = "";
	let left = measure(text);
	for (const word of words) {
		const longer = line ? `${line} ${word}` : word;
		const target = left / (count - lines.length);
		const overshoot = measure(longer) - target;
		const shortfall = target - measure(line);
		if (line && lines.length < count - 1 && overshoot > shortfall) {
			lines.push(line);
			left -= measure(line);
			line = word;
		} else line = longer;
	}
	return [...lines, line];
}
