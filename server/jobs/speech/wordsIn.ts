import { standsAlone } from "../../../engine/render/text/breakWords.ts";
import type { Word } from "./word.ts";

/** As services tell of them: mostly without the signs around them. */
export interface HeardWord {
	word: string;
	start: number;
	end: number;
}

/** What may stand in a text between two words that were heard. */
const mostBetween = 24;

/** The words of a text with their signs, each when it was heard. */
export function wordsIn(text: string, heard: readonly HeardWord[]): Word[] {
	const words: Word[] = [];
	let at = 0;
	for (const { word, start, end } of heard) {
		const bare = word.trim();
		if (!bare) continue;
		const found = text.indexOf(bare, at);
		const isNear = found >= 0 && found - at <= mostBetween;
		const between = isNear ? text.slice(at, found) : " ";
		if (isNear) at = found + bare.length;
		const [, closing = "", opening] =
			/^(\S*)(?:\s+(\S*))?$/.exec(between) ?? [];
		const last = words.at(-1);
		if (last) last.text += closing;
		const isApart = opening !== undefined || standsAlone(bare);
		if (last && !isApart) {
			// One word for those who read it, such as "well-known".
			last.text += bare;
			last.endSec = end;
		} else
			words.push({
				text: (last ? "" : closing) + (opening ?? "") + bare,
				startSec: start,
				endSec: end,
			});
	}
	const last = words.at(-1);
	if (last) last.text += /^\S*/.exec(text.slice(at))?.[0] ?? "";
	return words;
}
