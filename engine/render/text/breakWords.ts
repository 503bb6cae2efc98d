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
