import bidiFactory from "bidi-js";
import { rightToLeft } from "./scripts.ts";

const bidi = bidiFactory();

/** The library takes each half of a pair for a Latin letter, which an emoji is none of. */
const pairs = /[\u{10000}-\u{10ffff}]/gu;

function standIn(letter: string): string {
	if (rightToLeft.test(letter)) return "אא";
	return /\p{L}/u.test(letter) ? "aa" : "☺☺";
}

/**
 * How deep each letter lies in words that run the other way, for all lines of a paragraph: what
 * has an odd number is written to the left. Signs may belong to a word in the line before.
 */
export function writingLevels(lines: readonly string[]): number[][] {
	const text = lines.join(" ").replace(pairs, standIn);
	const levels = Array.from(bidi.getEmbeddingLevels(text).levels);
	let from = 0;
	return lines.map(({ length }) => {
		const ofLine = levels.slice(from, from + length);
		from += length + 1;
		return ofLine;
	});
}

/** What is written one after the other, as it stands from left to right. */
export function fromLeftToRight<T extends { level: number }>(
	pieces: readonly T[],
): T[] {
	let shown = [...pieces];
	const deepest = Math.max(0, ...pieces.map(({ level }) => level));
	for (let level = deepest; level > 0; level--) {
		const turned: T[] = [];
		let run: T[] = [];
		for (const piece of shown) {
			if (piece.level >= level) run.unshift(piece);
			else {
				turned.push(...run, piece);
				run = [];
			}
		}
		shown = [...turned, ...run];
	}
	return shown;
}
