/** These scripts are written without spaces between words. */
const unspaced =
	/[\p{Script=Thai}\p{Script=Lao}\p{Script=Khmer}\p{Script=Myanmar}\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/u;

/** Whether no blank separates a word from its neighbours. */
export const standsAlone = (word: string): boolean => unspaced.test(word);

/** Words one after the other, with blanks where their scripts have them. */
export const joinWords = (words: readonly string[]): string =>
	words
		.map((word, at) => {
			const isClose = standsAlone(word) && standsAlone(words[at - 1] ?? "");
			return at === 0 || isClose ? word : ` ${word}`;
		})
		.join("");

const words = new Intl.Segmenter(undefined, { granularity: "word" });

const opening = /^[\p{Ps}\p{Pi}¿¡]+$/u;

/** The pieces between which a line may end; each keeps the space that follows it. */
export function breakWords(text: string): string[] {
	return (text.trim().match(/\S+\s*/g) ?? []).flatMap((piece) =>
		unspaced.test(piece) ? breakUnspaced(piece) : piece,
	);
}

/** Longer words may go on in the next line, where they would be tiny otherwise. */
const longestWhole = 12;

/** In all other scripts the look of a letter depends on its neighbours. */
const separate =
	/^[\p{Script=Latin}\p{Script=Greek}\p{Script=Cyrillic}\p{Script=Armenian}\p{Script=Georgian}\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}\p{Script=Common}\p{Script=Inherited}]*$/u;

const graphemes = new Intl.Segmenter(undefined, { granularity: "grapheme" });

/** The letters of a word, or the whole word where they hang together. */
export const lettersOfWord = (word: string): string[] =>
	separate.test(word)
		? Array.from(graphemes.segment(word), ({ segment }) => segment)
		: [word];

const breakLongWords =
	(partsOf: (word: string) => string[]) => (text: string) =>
		breakWords(text).flatMap((word) =>
			word.trimEnd().length > longestWhole ? partsOf(word) : word,
		);

/** Ways to break what is long, and how much larger each has to let words be. */
const finerWays = [
	// Addresses after their signs.
	{
		breakFiner: breakLongWords((word) => word.split(/(?<=[-/._?&=@])/)),
		worth: 1.5,
	},
	{ breakFiner: breakLongWords(lettersOfWord), worth: 2.5 },
];

/** Keeps words whole as long as they can be read like that. */
export function fitBreaking<T>(
	text: string,
	layOut: (piecesOf: typeof breakWords) => T,
	sizeOf: (fitted: T) => number,
): T {
	let best = layOut(breakWords);
	if (text.split(/\s/).every((word) => word.length <= longestWhole))
		return best;
	for (const { breakFiner, worth } of finerWays) {
		const finer = layOut(breakFiner);
		if (sizeOf(finer) >= sizeOf(best) * worth) best = finer;
	}
	return best;
}

function breakUnspaced(text: string): string[] {
	const pieces: string[] = [];
	let isOpen = false;
	for (const { segment, isWordLike } of words.segment(text)) {
		const last = pieces.length - 1;
		const isOpening = opening.test(segment);
		if (last >= 0 && (isOpen || !(isWordLike || isOpening)))
			pieces[last] += segment;
		else pieces.push(segment);
		isOpen = isOpening;
	}
	return pieces;
}
