import { breakWords, fitBreaking } from "./breakWords.ts";
import type { WordsDesign } from "./wordsDesign.ts";

/** What words take up at a font size of 1, from their base line up and down. */
export interface Extent {
	width: number;
	up: number;
	down: number;
}

interface WordsSize extends Pick<WordsDesign, "rest" | "restType" | "said"> {
	size: number;
	lineHeight: number;
}

type MeasureWords = (words: string, paragraph: number) => Extent;

export interface FittedLine extends Extent {
	text: string;
	/** The user's own line that it is a part of. */
	paragraph: number;
	/** Base line, below the middle of the area; like all that follows in its measure. */
	y: number;
	size: number;
}

interface FittedWords {
	lines: FittedLine[];
	/** Of the first line. */
	size: number;
	width: number;
	top: number;
	bottom: number;
}

const mostLines = 8;
/** How far above its base line the middle of a line lies to the eye. */
const middle = 0.35;
const gap = 0.08;
/** Words that grow do so a little too far first. */
const overshoot = 1.12;

/**
 * Breaks words into the lines that let them be largest inside an area, but never larger
 * than designed. Line breaks that the user made are kept.
 */
export function fitWords(
	words: string,
	area: { width: number; height: number },
	design: WordsSize,
	measure: MeasureWords,
): FittedWords {
	return fitBreaking(
		words,
		(pieces) => fitPieces(words, pieces, area, design, measure),
		({ size }) => size,
	);
}

function fitPieces(
	words: string,
	piecesOf: typeof breakWords,
	area: { width: number; height: number },
	design: WordsSize,
	measure: MeasureWords,
): FittedWords {
	const paragraphs = words.split(/\r\n|[\r\n]/).map((text, paragraph) =>
		piecesOf(text).map((piece) => ({
			piece,
			...measure(piece, paragraph),
		})),
	);
	const { rest = 1, restType } = design;
	let best: FittedWords | undefined;
	for (let most = 1; most <= mostLines; most++) {
		// Small lines below a title need fewer breaks.
		const mostBelow = restType ? Math.ceil(most * rest) : most;
		const lines = paragraphs.flatMap((pieces, paragraph) =>
			breakEvenly(pieces, paragraph > 0 ? mostBelow : most).map((text) => ({
				text,
				paragraph,
			})),
		);
		const fitted = fitLines(lines, area, design, measure);
		if (!best || fitted.size > best.size * 1.001) best = fitted;
		if (lines.length < most || best.size >= design.size) break;
	}
	return best as FittedWords;
}

function fitLines(
	texts: { text: string; paragraph: number }[],
	area: { width: number; height: number },
	design: WordsSize,
	measure: MeasureWords,
): FittedWords {
	let y = 0;
	const lines = texts.map(({ text, paragraph }): FittedLine => {
		const size = paragraph > 0 ? (design.rest ?? 1) : 1;
		const { width, up, down } = measure(text || " ", paragraph);
		return {
			text,
			paragraph,
			size,
			y: 0,
			width: width * size,
			up: up * size,
			down: down * size,
		};
	});
	for (const [i, line] of lines.entries()) {
		const above = lines[i - 1];
		if (!above) continue;
		// Marks above and below letters never touch the next line.
		const needed = above.down + line.up + gap * line.size;
		y += Math.max(design.lineHeight * line.size, needed);
		if (line.paragraph === 1 && above.paragraph === 0)
			y += design.restType?.above ?? 0;
		line.y = y;
	}
	const first = lines[0] as FittedLine;
	const last = lines.at(-1) as FittedLine;
	const top = -Math.max(...lines.map((line) => line.up - line.y));
	const bottom = Math.max(...lines.map((line) => line.y + line.down));
	const width = Math.max(...lines.map((line) => line.width), 1e-6);
	const grown = lines.map(
		(line) => line.width + growthOf(line, design, measure),
	);
	const size = Math.min(
		design.size,
		area.width / Math.max(...grown, width),
		area.height / Math.max(bottom - top, 1e-6),
	);
	// The middle that the eye sees lies in the middle, unless long strokes need the room.
	const seen = (last.y - middle * (first.size + last.size)) / 2;
	const room = area.height / size / 2;
	const center = Math.min(Math.max(seen, bottom - room), top + room);
	return {
		lines: lines.map((line) => ({
			...line,
			y: (line.y - center) * size,
			size: line.size * size,
			width: line.width * size,
			up: line.up * size,
			down: line.down * size,
		})),
		size,
		width: width * size,
		top: (top - center) * size,
		bottom: (bottom - center) * size,
	};
}

/** How much wider a line needs to be, as the words at its ends grow while they are said. */
function growthOf(
	{ text, paragraph, size }: FittedLine,
	{ said }: WordsSize,
	measure: MeasureWords,
): number {
	if (!said?.scale) return 0;
	const words = breakWords(text);
	const widths = [words[0], words.at(-1)].map(
		(word = "") => measure(word.trim(), paragraph).width,
	);
	return Math.max(...widths) * size * (said.scale - 1) * overshoot;
}

/** At most `count` lines whose widths are as equal as the pieces allow. */
function breakEvenly(
	pieces: readonly { piece: string; width: number }[],
	count: number,
): string[] {
	const lines: string[] = [];
	let line = "";
	let length = 0;
	let left = pieces.reduce((sum, { width }) => sum + width, 0);
	for (const { piece, width } of pieces) {
		const target = left / (count - lines.length);
		const overshoot = length + width - target;
		if (line && lines.length < count - 1 && overshoot > target - length) {
			lines.push(line.trimEnd());
			left -= length;
			line = piece;
			length = width;
		} else {
			line += piece;
			length += width;
		}
	}
	return [...lines, line.trimEnd()];
}
