import { breakWords } from "./breakWords.ts";
import type { FittedLine } from "./fitWords.ts";
import type { Part } from "./wordsDesign.ts";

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

const rightToLeft =
	/[\p{Script=Arabic}\p{Script=Hebrew}\p{Script=Syriac}\p{Script=Thaana}\p{Script=Nko}\p{Script=Adlam}]/u;
/** In all other scripts the look of a letter depends on its neighbours. */
const separate =
	/^[\p{Script=Latin}\p{Script=Greek}\p{Script=Cyrillic}\p{Script=Armenian}\p{Script=Georgian}\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}\p{Script=Common}\p{Script=Inherited}]*$/u;

const graphemes = new Intl.Segmenter(undefined, { granularity: "grapheme" });

const lettersOf = (text: string) => text.match(/\p{L}/gu) ?? [];

/** Words run the way that their first letter does. */
export function startsRightToLeft(text: string): boolean {
	return rightToLeft.test(lettersOf(text)[0] ?? "");
}

const runsRightToLeft = (text: string) =>
	lettersOf(text).some((letter) => rightToLeft.test(letter));

interface LinePlace {
	left: number;
	/** Between letters that stand alone. */
	spacing: number;
	isRightToLeft: boolean;
	/** How many came in the lines above. */
	before: { letter: number; word: number; line: number };
}

/**
 * Places the letters of a line. `widthOf` measures at the line's size: letters keep the
 * distances that the font gives their pairs.
 */
export function placeLetters(
	{ text, y, size, paragraph }: FittedLine,
	{ left, spacing, isRightToLeft, before }: LinePlace,
	widthOf: (text: string) => number,
): Letter[] {
	const shared = { y, size, paragraph, isRightToLeft, line: before.line };
	const runsLeft = runsRightToLeft(text);
	const whole = widthOf(text);
	if (runsLeft && !lettersOf(text).every((letter) => rightToLeft.test(letter)))
		return placeBothWays(text, isRightToLeft, widthOf).map((word, index) => ({
			...shared,
			...word,
			x: left + word.x,
			letter: before.letter + index,
			word: before.word + index,
		}));
	const letters: Letter[] = [];
	let from = 0;
	let spaces = 0;
	for (const [i, piece] of breakWords(text).entries())
		for (const part of partsOf(piece, runsLeft)) {
			const start = widthOf(text.slice(0, from));
			const shown = part.trimEnd();
			const width = widthOf(text.slice(0, from + shown.length)) - start;
			from += part.length;
			const middle = start + width / 2 + spacing * spaces++;
			if (!shown) continue;
			letters.push({
				...shared,
				text: shown,
				width,
				x: left + (runsLeft ? whole - middle : middle),
				letter: before.letter + letters.length,
				word: before.word + i,
			});
		}
	return letters;
}

/** Whole words of a line in which some run to the left and others to the right. */
function placeBothWays(
	text: string,
	isRightToLeft: boolean,
	widthOf: (text: string) => number,
): Pick<Letter, "text" | "width" | "x" | "isRightToLeft">[] {
	let runsLeft = isRightToLeft;
	const words = breakWords(text).map((piece, index) => {
		// Numbers and signs go with the words before them.
		if (lettersOf(piece).length) runsLeft = runsRightToLeft(piece);
		return { index, text: piece.trimEnd(), runsLeft };
	});
	const runs: (typeof words)[] = [];
	for (const word of words) {
		const run = runs.at(-1);
		if (run?.[0]?.runsLeft === word.runsLeft) run.push(word);
		else runs.push([word]);
	}
	const inSight = (isRightToLeft ? runs.toReversed() : runs).flatMap((run) =>
		run[0]?.runsLeft ? run.toReversed() : run,
	);
	const blank = widthOf(" ");
	const places = new Map<number, number>();
	let left = 0;
	for (const word of inSight) {
		const width = widthOf(word.text);
		places.set(word.index, left + width / 2);
		left += width + blank;
	}
	return words.map((word) => ({
		text: word.text,
		width: widthOf(word.text),
		x: places.get(word.index) as number,
		// A sign behind a word stands on the side to which the next one lies.
		isRightToLeft:
			words[word.index + 1]?.runsLeft === word.runsLeft
				? word.runsLeft
				: isRightToLeft,
	}));
}

/** How much wider spaces between its letters make a line. */
export function spacingOf(line: string, spacing: number): number {
	if (!spacing) return 0;
	const isWhole = runsRightToLeft(line);
	const parts = breakWords(line).flatMap((piece) => partsOf(piece, isWhole));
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

/** Words that run to the left stay whole, and so do the numbers among them. */
const partsOf = (piece: string, isWhole: boolean) =>
	separate.test(piece) && !isWhole
		? Array.from(graphemes.segment(piece), ({ segment }) => segment)
		: [piece];
