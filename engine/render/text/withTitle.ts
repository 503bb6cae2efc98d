import { breakWords, standsAlone } from "./breakWords.ts";

/** Shorter ones are a title as a whole. */
const fewestWords = 4;
const fewestLetters = 17;
const breath = /[,;:.!?…–—،؛؟。，、；：！？]$/u;
/** Such as "&", beside which no line ends. */
const joint = /^[^\p{L}\p{N}]+\s/u;
/** Articles and the like, which belong to the word that follows them. */
const longestParticle = 3;

const lengthOf = (text: string) =>
	[...text.trim()].reduce(
		(sum, letter) => sum + (standsAlone(letter) ? 2 : 1),
		0,
	);

const isParticle = (word: string) =>
	!standsAlone(word) && lengthOf(word) <= longestParticle;

/**
 * A long sentence with a line break after what can be its title, where what follows is so much
 * smaller: both become about as wide. Line breaks that the user made are kept.
 */
export function withTitle(words: string, rest: number): string {
	const pieces = breakWords(words);
	const isLong =
		pieces.length >= fewestWords && lengthOf(words) >= fewestLetters;
	if (!isLong || /[\r\n]/.test(words.trim())) return words;
	let best = { cost: Number.POSITIVE_INFINITY, title: "", below: "" };
	for (let count = 1; count < pieces.length; count++) {
		const title = pieces.slice(0, count).join("").trimEnd();
		const below = pieces.slice(count).join("");
		let cost = Math.abs(Math.log(lengthOf(title) / lengthOf(below) / rest));
		// It ends where the sentence takes a breath.
		if (breath.test(title)) cost -= 1.5;
		else if (isParticle(pieces[count - 1] as string)) cost += 1;
		if (joint.test(below) || joint.test(`${pieces[count - 1]} `)) cost += 2;
		else if (!isParticle(pieces[count] as string)) cost += 0.5;
		if (cost < best.cost) best = { cost, title, below };
	}
	return `${best.title}\n${best.below}`;
}
