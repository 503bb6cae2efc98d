import { breakWords, lettersOfWord } from "./breakWords.ts";
import type { FittedLine } from "./fitWords.ts";
import { rightToLeft } from "./scripts.ts";
import type { Part } from "./wordsDesign.ts";
import { fromLeftToRight } from "./writingLevels.ts";

/** What moves by itself: a letter, or a word of a script whose letters hang together. */
export interface Letter {
	text: string;
	/** Its middle and its base line. */
	x: number;
	y: number;
	width: number;
	size: number;
	isRightToLeft: boolean;
	/** Counted in the order of reading. */
	letter: number;
	word: number;
	line: number;
	paragraph: number;
}

const lettersOf = (text: string) => text.match(/\p{L}/gu) ?? [];

/** Words run the way that their first letter does. */
export function startsRightToLeft(text: string): boolean {
	return rightToLeft.test(lettersOf(text)[0] ?? "");
}

interface LinePlace {
	left: number;
	/** Between letters that stand alone. */
	spacing: number;
	/** Of each letter of the line, as `writingLevels` tells them. */
	levels: readonly number[];
	/** How many came in the lines above. */
	before: { letter: number; word: number; line: number };
}

/**
 * Places the letters of a line. `widthOf` measures at the line's size: letters keep the
 * distances that the font gives their pairs.
 */
export function placeLetters(
	{ text, y, size, paragraph }: FittedLine,
	{ left, spacing, levels, before }: LinePlace,
	widthOf: (text: string) => number,
): Letter[] {
	const place = levels.some(Boolean) ? placeWords : placeEach;
	return place(text, widthOf, spacing, levels).map((letter, index) => ({
		...letter,
		y,
		size,
		paragraph,
		line: before.line,
		x: left + letter.x,
		letter: before.letter + index,
		word: before.word + letter.word,
	}));
}

type PlacedLetter = Pick<
	Letter,
	"text" | "width" | "x" | "word" | "isRightToLeft"
>;

function placeEach(
	text: string,
	widthOf: (text: string) => number,
	spacing: number,
): PlacedLetter[] {
	const letters: PlacedLetter[] = [];
	let from = 0;
	let spaces = 0;
	for (const [word, piece] of breakWords(text).entries())
		for (const part of lettersOfWord(piece)) {
			const start = widthOf(text.slice(0, from));
			const shown = part.trimEnd();
			const width = widthOf(text.slice(0, from + shown.length)) - start;
			from += part.length;
			const x = start + width / 2 + spacing * spaces++;
			if (shown)
				letters.push({ text: shown, width, x, word, isRightToLeft: false });
		}
	return letters;
}

/** Whole words of a line in which some run to the left, and signs that stand apart from theirs. */
function placeWords(
	text: string,
	widthOf: (text: string) => number,
	spacing: number,
	levels: readonly number[],
): PlacedLetter[] {
	const pieces: { text: string; word: number; level: number }[] = [];
	let from = 0;
	for (const [word, piece] of breakWords(text).entries())
		for (const letter of piece) {
			const level = levels[from] ?? 0;
			from += letter.length;
			const last = pieces.at(-1);
			const isSame = last?.word === word && last.level === level;
			if (isSame && isBlank(last.text) === isBlank(letter)) last.text += letter;
			else pieces.push({ text: letter, word, level });
		}
	const places = new Map<(typeof pieces)[number], PlacedLetter>();
	let left = 0;
	for (const piece of fromLeftToRight(pieces)) {
		const width = widthOf(piece.text);
		if (isBlank(piece.text)) left += spacing;
		else
			places.set(piece, {
				text: piece.text,
				word: piece.word,
				width,
				x: left + width / 2,
				isRightToLeft: piece.level % 2 === 1,
			});
		left += width;
	}
	return pieces.flatMap((piece) => places.get(piece) ?? []);
}

const isBlank = (text: string) => !text.trim();

/** How much wider spaces between its letters make a line. */
export function spacingOf(line: string, spacing: number): number {
	if (!spacing) return 0;
	// Words that run to the left stay whole, and so do those among them.
	const words = breakWords(line);
	const parts = rightToLeft.test(line) ? words : words.flatMap(lettersOfWord);
	return spacing * Math.max(parts.length - 1, 0);
}

/** The letters of each word, of each line, or all of them. */
export function groupLetters(
	letters: readonly Letter[],
	by: Part,
): [Letter, ...Letter[]][] {
	const groups: [Letter, ...Letter[]][] = [];
	for (const letter of letters) {
		const group = groups.at(-1);
		if (group && (by === "all" || group[0][by] === letter[by]))
			group.push(letter);
		else groups.push([letter]);
	}
	return groups;
}
