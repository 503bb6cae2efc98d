/*
 * Works out how far a letter is shifted, turned, scaled and faded at a given time, and puts that
 * onto the canvas transform. The constructor gathers the letters once into groups by letter, word,
 * line and all, each with a middle point. A call of apply then goes through the arriving moves,
 * the raising of the word being said and the endless motions, in that order, each transforming
 * about its group's middle through turnAbout. LetterMoves keeps nothing between calls, so times
 * may come in any order, but the transforms pile up, so the caller has to save the context before
 * and restore it after.
 */
import { groupLetters, type Letter } from "./placeLetters.ts";
import type { Voice } from "./voice.ts";
import type { Ease, Life, Move, Part, WordsDesign } from "./wordsDesign.ts";

type Context = OffscreenCanvasRenderingContext2D;

/** The letters of a word, a line or everything, and the point they turn about. */
interface Group {
	/**
	 * Counted from 0 in the order groupLetters gives; turns, alternating sides and phases go by
	 * it.
	 */
	index: number;
	width: number;
	x: number;
	y: number;
}

/**
 * Runs from the smallest part to the largest; apply compares places in this list, so the order
 * matters.
 */
const parts: readonly Part[] = ["letter", "word", "line", "all"];

/** In sizes of the letters: a long word that grows more would touch its neighbours. */
const mostGrowth = 0.12;

/** Where letters are on their way, and when all have arrived. */
export class LetterMoves {
	readonly #groups: Record<Part, Map<number, Group>>;
	readonly #moves: readonly Move[];
	readonly #lives: readonly Life[];
	readonly #said: WordsDesign["said"];
	/** From then on only what is alive moves. */
	readonly endSec: number;

	constructor(
		letters: readonly Letter[],
		{ moves = [], alive = [], said }: WordsDesign,
		private readonly voice: Voice,
	) {
		this.#moves = moves;
		this.#lives = alive;
		this.#said = said;
		this.#groups = {
			letter: groupsOf(letters, "letter"),
			word: groupsOf(letters, "word"),
			line: groupsOf(letters, "line"),
			all: groupsOf(letters, "all"),
		};
		// A move ends when its last group arrives: begun at 1 s, 0.5 s long and 0.1 s apart for 6
		// groups, that is 1 + 0.5 + 0.1 × 5 = 2 s. No turn from placeInTurn is above the count
		// less one, so this holds for any order.
		this.endSec = Math.max(
			0,
			...moves.map((move) =>
				move.isWithVoice
					? voice.endSec
					: (move.at ?? 0) +
						move.length +
						this.#delay(move) * (this.#groups[move.by].size - 1),
			),
		);
	}

	get isAlive(): boolean {
		return this.#lives.length > 0;
	}

	/**
	 * Moves the canvas as a letter has moved, or what lies behind a whole part; tells how
	 * much of it is seen.
	 */
	apply(
		context: Context,
		letter: Letter,
		timeSec: number,
		whole: Part = "letter",
	): number {
		let opacity = 1;
		for (const move of this.#moves) {
			// What lies behind a whole word cannot follow one of its letters, so moves by smaller
			// parts are left out.
			if (parts.indexOf(move.by) < parts.indexOf(whole)) continue;
			const group = this.#groupOf(letter, move.by);
			const count = this.#groups[move.by].size;
			const delay = this.#delay(move) * placeInTurn(group.index, count, move);
			const begun = move.isWithVoice
				? this.voice.startOf(letter.word)
				: (move.at ?? 0) + delay;
			const passed = (timeSec - begun) / move.length;
			// Before its start a letter waits at the full displacement (part 0); from 1 on the
			// move adds nothing.
			if (passed >= 1) continue;
			const part = Math.max(passed, 0);
			// Goes from 1 to 0, and below 0 where an ease overshoots, which carries the letter
			// past its place.
			const away = 1 - eases[move.ease ?? "out"](part);
			const side = move.alternate && group.index % 2 ? -1 : 1;
			const mirror = letter.isRightToLeft ? -1 : 1;
			turnAbout(context, group, letter.size, {
				x: (move.x ?? 0) * away * side * mirror,
				y: (move.y ?? 0) * away * side,
				turn: (move.turn ?? 0) * away * side * mirror,
				skew: (move.skew ?? 0) * away * mirror,
				scaleX: between(move.scaleX ?? move.scale ?? 1, away),
				scaleY: between(move.scaleY ?? move.scale ?? 1, away),
			});
			// Fading ends before the movement does, or words would stay pale for long.
			if (move.opacity !== undefined)
				opacity *= between(move.opacity, Math.max(0, 1 - part * 1.8));
		}
		if (this.#said && parts.indexOf(whole) <= parts.indexOf("word"))
			this.#raiseSaid(context, letter, timeSec, this.#said);
		for (const life of this.#lives) {
			if (parts.indexOf(life.by) < parts.indexOf(whole)) continue;
			opacity *= live(context, life, this.#groupOf(letter, life.by), {
				size: letter.size,
				timeSec,
			});
		}
		return opacity;
	}

	/** The word that is being said grows into its look, and leaves it with the next one. */
	#raiseSaid(
		context: Context,
		letter: Letter,
		timeSec: number,
		{ scale = 1, y = 0, turn = 0, length }: NonNullable<WordsDesign["said"]>,
	): void {
		const since = (word: number) =>
			within((timeSec - this.voice.startOf(word)) / length);
		const isLeaving = since(letter.word + 1);
		// Both eases give 0 before the word and 1 once the next word has taken over, so the
		// difference is 0 outside the word's time and the canvas stays untouched.
		const raised = eases.back(since(letter.word)) - eases.out(isLeaving);
		if (!raised) return;
		const word = this.#groupOf(letter, "word");
		// With scale 1.3, letters of 50 and a word 200 wide, growth is min(0.3, 6 / 200) = 0.03,
		// so long words grow less.
		const growth = Math.min(scale - 1, (mostGrowth * letter.size) / word.width);
		turnAbout(context, word, letter.size, {
			y: y * raised,
			turn: turn * raised * (letter.word % 2 ? -1 : 1),
			scaleX: 1 + growth * raised,
			scaleY: 1 + growth * raised,
		});
	}

	#groupOf(letter: Letter, by: Part): Group {
		// The cast holds only for letters that were given to the constructor.
		return this.#groups[by].get(by === "all" ? 0 : letter[by]) as Group;
	}

	#delay({ by, each = 0, within = Number.POSITIVE_INFINITY }: Move): number {
		// Shortens the wait so that all groups begin inside the given span: 0.1 s each within 0.5
		// s for 11 groups gives 0.05 s.
		return Math.min(each, within / Math.max(this.#groups[by].size - 1, 1));
	}
}

const within = (part: number) => Math.max(0, Math.min(part, 1));

/**
 * Gives the starting value at away 1 and the resting value 1 at away 0; from 0.5, halfway gives
 * 0.75.
 */
const between = (from: number, away: number) => 1 + (from - 1) * away;

function groupsOf(letters: readonly Letter[], by: Part): Map<number, Group> {
	return new Map(
		groupLetters(letters, by).map((members, index) => {
			const lefts = members.map(({ x, width }) => x - width / 2);
			const rights = members.map(({ x, width }) => x + width / 2);
			// Takes the middle of a letter's body, a little above the baseline, as its height to
			// turn about.
			const heights = members.map(({ y, size }) => y - size * 0.35);
			const [left, right] = [Math.min(...lefts), Math.max(...rights)];
			const group = {
				index,
				x: (left + right) / 2,
				width: right - left,
				y: (Math.min(...heights) + Math.max(...heights)) / 2,
			};
			return [by === "all" ? 0 : members[0][by], group];
		}),
	);
}

function placeInTurn(index: number, count: number, { order }: Move): number {
	if (order === "last") return count - 1 - index;
	// From the outside in for 5 groups the turns are 4, 2, 0, 2, 4, so the middle begins. Mixed
	// turns may fall together.
	if (order === "middle") return Math.abs(index - (count - 1) / 2) * 2;
	return order === "mixed" ? Math.floor(chance(index) * count) : index;
}

/** A number from 0 to 1 that is always the same for the same seed. */
function chance(seed: number): number {
	const wild = Math.sin(seed * 127.1 + 11.7) * 43758.5453;
	return wild - Math.floor(wild);
}

interface Shift {
	x?: number;
	y?: number;
	turn?: number;
	skew?: number;
	scaleX?: number;
	scaleY?: number;
}

function turnAbout(
	context: Context,
	{ x: centerX, y: centerY }: Group,
	size: number,
	{ x = 0, y = 0, turn = 0, skew = 0, scaleX = 1, scaleY = 1 }: Shift,
): void {
	// The origin goes to the group's shifted middle first and back last, so turning and scaling
	// leave that middle in place. Shifts are in letter sizes, angles in degrees.
	context.translate(centerX + x * size, centerY + y * size);
	if (turn) context.rotate((turn * Math.PI) / 180);
	if (skew) context.transform(1, 0, Math.tan((skew * Math.PI) / 180), 1, 0, 0);
	context.scale(scaleX, scaleY);
	context.translate(-centerX, -centerY);
}

/** Moves on for ever; tells how much is seen. */
function live(
	context: Context,
	{ kind, size: strength, period, shift = 0, at = 0 }: Life,
	group: Group,
	{ size, timeSec }: { size: number; timeSec: number },
): number {
	const time = (timeSec - at) / period - group.index * shift;
	// Only the common start is tested; the shift of later groups changes their phase, not when
	// they begin.
	if (timeSec < at) return 1;
	const wave = Math.sin(time * 2 * Math.PI);
	if (kind === "wave") turnAbout(context, group, size, { y: wave * strength });
	if (kind === "swing")
		turnAbout(context, group, size, { turn: wave * strength });
	if (kind === "beat") {
		// Cutting off the lower half of the wave leaves a rest between beats, and the cube
		// sharpens them: a wave of 0.5 adds only an eighth of the strength.
		const scale = 1 + strength * Math.max(0, wave) ** 3;
		turnAbout(context, group, size, { scaleX: scale, scaleY: scale });
	}
	if (kind === "shake") {
		// The step changes once a period, so the letter jumps and then holds still; x, y and turn
		// use neighbouring seeds to differ.
		const step = Math.floor(time) * 7 + group.index * 13;
		turnAbout(context, group, size, {
			x: (chance(step) - 0.5) * strength,
			y: (chance(step + 1) - 0.5) * strength,
			turn: (chance(step + 2) - 0.5) * strength * 60,
		});
	}
	if (kind === "flicker") {
		// Twelve steps a period, of which roughly one in eight is dimmed.
		const step = Math.floor(time * 12) + group.index * 31;
		return chance(step) < 0.12 ? 1 - strength : 1;
	}
	return 1;
}

/**
 * Takes a part from 0 to 1 and starts at 0. Elastic ends only very near 1, which does not show
 * because apply drops finished moves.
 */
const eases: Record<Ease, (part: number) => number> = {
	none: (part) => part,
	out: (part) => 1 - (1 - part) ** 4,
	inOut: (part) => (1 - Math.cos(part * Math.PI)) / 2,
	back: (part) => 1 + 2.9 * (part - 1) ** 3 + 1.9 * (part - 1) ** 2,
	elastic: (part) =>
		part === 0 ? 0 : 1 + 2 ** (-9 * part) * Math.sin((part * 9 - 0.75) * 2.094),
	bounce: (part) => {
		const falls = [
			[1 / 2.75, 0, 0],
			[2 / 2.75, 1.5 / 2.75, 0.75],
			[2.5 / 2.75, 2.25 / 2.75, 0.9375],
			[1, 2.625 / 2.75, 0.984375],
		] as const;
		// Picks the arc the part falls in: 0.5 lies in the second one and gives 7.5625 × (0.5 −
		// 0.5455)² + 0.75, about 0.766.
		const [, middle, height] = falls.find(([end]) => part <= end) ?? falls[3];
		return 7.5625 * (part - middle) ** 2 + height;
	},
};
