import type { Word } from "./word.ts";

/** One word of a caption as the app reads it; those of a line share their `cueId`. */
interface Segment {
	startMs: number;
	endMs: number;
	text: string;
	cueId: number;
}

/** What eyes take in at once; signs that stand for whole words count twice. */
const mostLetters = 30;
const wideLetter =
	/[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}]/gu;
const mostWords = 16;
/** Whoever pauses for so long begins something new. */
const pauseSec = 0.45;
/** A line stays for so long when nothing follows it, and never blinks before the next one. */
const lingerSec = 0.6;

/** Puts words into lines that are easy to read: whole thoughts, and never a word alone. */
export function captionLines(words: readonly Word[]): Segment[] {
	const lines = divide(words);
	return lines.flatMap((line, index) => {
		const next = lines[index + 1]?.[0]?.startSec ?? Number.POSITIVE_INFINITY;
		return line.map(({ text, startSec, endSec }, at) => {
			const isLast = at === line.length - 1;
			const seenUntil = isLast ? Math.min(endSec + lingerSec, next) : endSec;
			return {
				startMs: Math.round(startSec * 1000),
				endMs: Math.round(Math.max(seenUntil, startSec) * 1000),
				text,
				cueId: index + 1,
			};
		});
	});
}

/** The best of all ways to divide them. */
function divide(words: readonly Word[]): Word[][] {
	const ways: { cost: number; from: number }[] = [{ cost: 0, from: 0 }];
	for (let to = 1; to <= words.length; to++) {
		let best = { cost: Number.POSITIVE_INFINITY, from: to - 1 };
		for (let from = to - 1; from >= Math.max(0, to - mostWords); from--) {
			const line = words.slice(from, to);
			const before = ways[from]?.cost ?? 0;
			const cost = before + costOf(line) + costOfEnd(words, to);
			if (cost < best.cost) best = { cost, from };
		}
		ways.push(best);
	}
	const lines: Word[][] = [];
	for (let to = words.length; to > 0; ) {
		const { from } = ways[to] as { from: number };
		lines.unshift(words.slice(from, to));
		to = from;
	}
	return lines;
}

function costOf(line: readonly Word[]): number {
	const text = line.map(({ text }) => text).join(" ");
	const letters = text.length + (text.match(wideLetter)?.length ?? 0);
	const over = Math.max(0, letters - mostLetters);
	const isAlone = line.length === 1 && letters < mostLetters / 2;
	const gaps = line.slice(1).map((_, at) => gapAfter(line, at + 1));
	return (
		((mostLetters - letters) / mostLetters) ** 2 +
		over +
		(isAlone ? 3 : 0) +
		gaps.reduce((sum, gap) => sum + gap * (gap < 1 ? 0.3 : 2), 0)
	);
}

/** Lines should end where the speaker makes a break. */
const costOfEnd = (words: readonly Word[], to: number) =>
	to === words.length ? 0 : 1 - gapAfter(words, to);

/** How much of a break there is before a word, from 0 to 1 or more. */
function gapAfter(words: readonly Word[], at: number): number {
	const [last, next] = [words[at - 1], words[at]] as [Word, Word];
	const pause = Math.min((next.startSec - last.endSec) / pauseSec, 4);
	if (/[.!?…。！？؟।]["'”’»)]*$/u.test(last.text)) return Math.max(1, pause);
	const comma = /[,;:，、；：،]["'”’»)]*$/u.test(last.text) ? 0.5 : 0;
	return Math.max(comma, pause > 0.4 ? pause : 0);
}
