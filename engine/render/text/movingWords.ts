/*
 * Lays out words in an area once and then draws them for any moment asked for. The constructor
 * fits the text into lines, turns these into placed letters with running numbers, and hands those
 * to Voice and LetterMoves. Each call of draw goes through the design's paints in order, later
 * ones over earlier ones, and each paint draws plates, a sign or the letters. For every piece the
 * voice tells whether it is due, and the moves shift the canvas and tell the opacity. Letters and
 * lines stay as laid out, and positions are measured from the middle of the area.
 */
import { breakWords } from "./breakWords.ts";
import { type Extent, type FittedLine, fitWords } from "./fitWords.ts";
import { LetterMoves } from "./moveLetters.ts";
import { traceStroke } from "./penStrokes.ts";
import {
	groupLetters,
	type Letter,
	placeLetters,
	spacingOf,
	startsRightToLeft,
} from "./placeLetters.ts";
import { soften } from "./soften.ts";
import { Voice } from "./voice.ts";
import { withTitle } from "./withTitle.ts";
import type { Paint, Plate, WordsDesign } from "./wordsDesign.ts";
import { writingLevels } from "./writingLevels.ts";

type Context = OffscreenCanvasRenderingContext2D;

interface WordsArea {
	/** Its middle. */
	x: number;
	y: number;
	width: number;
	height: number;
}

interface WordsType {
	size: number;
	lineHeight: number;
	/** Families as style sheets list them. */
	families: string;
	/** Of the lines below the first one, where the design has another font for them. */
	restFamilies?: string;
	weight: string;
}

/**
 * The left edge counts from the middle of the area, so it is usually negative.
 */
interface Line extends FittedLine {
	left: number;
}

/** Nobody says a word for longer, though the next one may come later. */
const longestWordSec = 0.6;

/**
 * Has no g flag, so test keeps no position from one letter to the next.
 */
const pictograph = /\p{Extended_Pictographic}/u;

/** Words laid out in an area of an animation, and drawn as they move. */
export class MovingWords {
	readonly #letters: Letter[] = [];
	readonly #lines: Line[] = [];
	readonly #voice: Voice;
	readonly #moves: LetterMoves;
	/**
	 * The fitted size, which offsets, blur and signs of the paints are multiples of.
	 */
	readonly #size: number;

	constructor(
		words: string,
		private readonly area: WordsArea,
		private readonly type: WordsType,
		private readonly design: WordsDesign,
		context: Context,
		/** When each word is said. */
		times: readonly number[] = [],
	) {
		const { spacing = 0, rest, restType, said, align, findsTitle } = design;
		const broken = findsTitle ? withTitle(words, rest ?? 1) : words;
		const text = capitalized(broken, design);
		const spacingIn = (paragraph: number) =>
			paragraph > 0 ? (restType?.spacing ?? spacing) : spacing;
		// Measures in whatever font is set, so #setFont at 100 has to come before it; the result
		// is in letter sizes.
		const widthOf = (part: string) => context.measureText(part).width / 100;
		const known = new Map<string, Extent>();
		const measure = (part: string, paragraph: number): Extent => {
			this.#setFont(context, 100, paragraph);
			const measured = context.measureText(part);
			// Low letters still count as 0.7 high, so an ascent of 52 at 100 pixels gives 0.7 and
			// not 0.52. Marks that sit above the baseline have a negative descent, which becomes
			// 0.
			return {
				width: measured.width / 100 + spacingOf(part, spacingIn(paragraph)),
				up: Math.max(measured.actualBoundingBoxAscent / 100, 0.7),
				down: Math.max(measured.actualBoundingBoxDescent / 100, 0),
			};
		};
		const fitted = fitWords(
			text,
			area,
			{ ...type, rest, restType, said },
			(part, paragraph) => {
				// The paragraph belongs to the key because the same words may have another font
				// and spacing there.
				const key = `${paragraph} ${part}`;
				const extent = known.get(key) ?? measure(part, paragraph);
				known.set(key, extent);
				return extent;
			},
		);
		this.#size = fitted.size;
		const isRightToLeft = startsRightToLeft(text);
		// Numbers of letters, words and lines run on through the whole text, so these counts are
		// raised only after a line has been placed.
		const before = { letter: 0, word: 0, line: 0 };
		const paragraphs = new Set(fitted.lines.map(({ paragraph }) => paragraph));
		// Worked out paragraph by paragraph, then flattened to be looked up by line number; this
		// needs the lines of a paragraph to stand together.
		const levels = [...paragraphs].flatMap((paragraph) => {
			const lines = fitted.lines.filter((line) => line.paragraph === paragraph);
			return writingLevels(lines.map((line) => line.text));
		});
		for (const line of fitted.lines) {
			const free = fitted.width - line.width;
			const start = isRightToLeft ? free : 0;
			// In a width of 400 a line of 300 leaves 100 free: centred it begins at -150, aligned
			// at -200, or at -100 when the text starts right to left.
			const left = -fitted.width / 2 + (align ? start : free / 2);
			this.#setFont(context, 100, line.paragraph);
			const spacing = spacingIn(line.paragraph) * line.size;
			const letters = placeLetters(
				line,
				{ left, spacing, levels: levels[before.line] ?? [], before },
				(part) => widthOf(part) * line.size,
			);
			// Pushed in the order of the line numbers, because letters find their line here by its
			// index.
			this.#lines.push({ ...line, left });
			this.#letters.push(...letters);
			before.letter += letters.length;
			before.word += breakWords(line.text).length;
			before.line++;
		}
		// Has to wait for the loop, which counts the words, and the moves in turn need the
		// finished letters and the voice.
		this.#voice = new Voice(times, before.word);
		this.#moves = new LetterMoves(this.#letters, design, this.#voice);
	}

	/** When everything has come to rest. */
	get endSec(): number {
		if (this.#moves.isAlive) return Number.POSITIVE_INFINITY;
		const { paints, said } = this.design;
		// The time of growing plates is counted by letters, which may be later than the true end
		// where a plate lies behind more than one. Infinite ends in seen are dropped: from 2 s
		// without end counts as 2 s.
		return Math.max(
			this.#moves.endSec,
			said ? this.#voice.endSec : 0,
			...paints.flatMap(({ reveal, plate, seen, saying }) => [
				saying || reveal === "voice" ? this.#voice.endSec : 0,
				typeof reveal === "object" ? reveal.at + reveal.length : 0,
				plate?.grow
					? plate.grow.at +
						plate.grow.length +
						(plate.grow.each ?? 0) * this.#letters.length
					: 0,
				...(seen?.flat().filter(Number.isFinite) ?? []),
			]),
		);
	}

	draw(context: Context, timeSec: number): void {
		context.save();
		context.translate(this.area.x, this.area.y);
		// The x of a letter is its middle, so text has to be drawn centred on it.
		context.textAlign = "center";
		context.lineJoin = "round";
		context.lineCap = "round";
		for (const paint of this.design.paints) {
			const { seen, opacity = 1, blur, x = 0, y = 0 } = paint;
			// The start belongs to a span and the end does not, so spans that touch never overlap.
			if (seen && !seen.some(([from, to]) => from <= timeSec && timeSec < to))
				continue;
			context.save();
			context.globalAlpha = opacity;
			context.translate(x * this.#size, y * this.#size);
			// Takes its target as an argument because soften may hand it another context than the
			// one being drawn to.
			const draw = (target: Context) => {
				if (paint.plate) this.#drawPlates(target, paint, paint.plate, timeSec);
				else if (paint.sign) this.#drawSign(target, paint, paint.sign, timeSec);
				else this.#drawLetters(target, paint, timeSec);
			};
			// Keeps "#rrggbb" of a colour with an alpha part; for a pair of colours, which String
			// joins with a comma, it keeps the first.
			const color = String(paint.color).slice(0, 7);
			if (blur) soften(context, { blur: blur * this.#size, color }, draw);
			else draw(context);
			context.restore();
		}
		context.restore();
	}

	#drawLetters(context: Context, paint: Paint, timeSec: number): void {
		const opacity = context.globalAlpha;
		const { outline, reveal } = paint;
		for (const letter of this.#letters) {
			if (!this.#isMeant(paint, letter, timeSec)) continue;
			// Pictures have colours of their own, and no outline.
			if (outline && pictograph.test(letter.text)) continue;
			const { x, y, size } = letter;
			context.save();
			// Both clips are set before the moves change the transform, so the window stands still
			// while the letter travels through it.
			if (this.design.isMasked) this.#clipToLine(context, letter);
			if (reveal && !this.#clipToRevealed(context, letter, reveal, timeSec)) {
				context.restore();
				continue;
			}
			const seen = this.#moves.apply(context, letter, timeSec);
			// The canvas ignores a negative alpha and would keep the old one, so the value is held
			// at 0 or above.
			context.globalAlpha = opacity * Math.max(seen, 0);
			this.#setFont(context, size, letter.paragraph);
			context.direction = letter.isRightToLeft ? "rtl" : "ltr";
			const color = colorOf(context, paint, letter);
			if (outline) {
				context.strokeStyle = color;
				context.lineWidth = outline * size;
				context.strokeText(letter.text, x, y);
			} else {
				context.fillStyle = color;
				context.fillText(letter.text, x, y);
			}
			context.restore();
		}
	}

	#clipToLine(context: Context, letter: Letter): void {
		const line = this.#lines[letter.line] as Line;
		const room = line.size * 0.1;
		context.beginPath();
		// Leaves one letter size free at both sides and a tenth above and below. With size 100, up
		// 80 and down 10 it reaches from 90 above the baseline to 32 below.
		context.rect(
			line.left - line.size,
			line.y - line.up - room,
			line.width + 2 * line.size,
			line.up + Math.max(line.down, line.size * 0.22) + 2 * room,
		);
		context.clip();
	}

	#isMeant({ saying }: Paint, { word }: Letter, timeSec: number): boolean {
		return !saying || saying.includes(this.#voice.stateOf(word, timeSec));
	}

	/** How much of a letter has been said. */
	#partSaid({ word, letter }: Letter, timeSec: number): number {
		const voice = this.#voice;
		const [start, next] = [voice.startOf(word), voice.startOf(word + 1)];
		const length = Math.min(next - start, longestWordSec);
		const ofWord = this.#letters.filter((other) => other.word === word);
		const first = ofWord[0]?.letter ?? letter;
		const passed = within((timeSec - start) / length);
		// Spreads the word's time evenly over its letters. For 4 letters from 2 s to 2.5 s, 2.25 s
		// gives 2: the second letter gets 2 − 1 = 1 and is whole, the third gets 0.
		return passed * ofWord.length - (letter - first);
	}

	/** False while nothing of the letter is to be seen. */
	#clipToRevealed(
		context: Context,
		letter: Letter,
		reveal: NonNullable<Paint["reveal"]>,
		timeSec: number,
	): boolean {
		const part =
			reveal === "voice"
				? this.#partSaid(letter, timeSec)
				: within((timeSec - reveal.at) / reveal.length) * this.#letters.length -
					letter.letter;
		// A whole letter is not clipped at all, so strokes that reach beyond its width are kept.
		if (part >= 1) return true;
		if (part <= 0) return false;
		const { x, y, width, size, isRightToLeft } = letter;
		// The window opens one size before the leading edge to show overhanging strokes. With size
		// 100, width 60 and part 0.5 it is 130 wide and ends at the letter's middle.
		const seen = size + width * part;
		context.beginPath();
		context.rect(
			isRightToLeft ? x + width / 2 + size - seen : x - width / 2 - size,
			y - size * 2,
			seen,
			size * 3,
		);
		context.clip();
		return true;
	}

	#drawPlates(
		context: Context,
		paint: Paint,
		plate: Plate,
		timeSec: number,
	): void {
		const opacity = context.globalAlpha;
		for (const [index, letters] of groupLetters(
			this.#letters,
			plate.behind,
		).entries()) {
			// The first letter speaks for its group: its word, direction, size and paragraph
			// decide for the whole plate.
			const [first] = letters;
			if (!this.#isMeant(paint, first, timeSec)) continue;
			const box = this.#boxOf(letters, plate.room);
			if (plate.glideSec) this.#glide(box, first, plate, timeSec);
			// Comes after gliding, which changes the width that a strip replaces; in right-to-left
			// text the strip keeps to the right edge.
			if (plate.strip) {
				const width = plate.strip * first.size;
				if (first.isRightToLeft) box.x += box.width - width;
				box.width = width;
			}
			const { at = 0, each = 0, length = 0 } = plate.grow ?? {};
			const passed = (timeSec - at - each * index) / length;
			// Quick at first and slow at the end: halfway through the time, 1 − 0.5⁴ = 0.9375 of
			// the width is there.
			const grown = plate.grow ? 1 - (1 - within(passed)) ** 4 : 1;
			if (!grown) continue;
			context.save();
			const seen = this.#moves.apply(context, first, timeSec, plate.behind);
			context.globalAlpha = opacity * Math.max(seen, 0);
			// From here the origin is the middle of the box, so tilting and mirroring turn about
			// it.
			context.translate(box.x + box.width / 2, box.y + box.height / 2);
			if (plate.tilt) context.rotate((plate.tilt * Math.PI) / 180);
			const width = box.width * grown;
			if (plate.pen) {
				context.scale(first.isRightToLeft ? -1 : 1, 1);
				traceStroke(context, plate.pen, box, grown);
			} else {
				context.beginPath();
				// Grows from the side where reading begins. The corner radius is held to half of
				// the present width, which is small at first.
				context.roundRect(
					first.isRightToLeft ? box.width / 2 - width : -box.width / 2,
					-box.height / 2,
					width,
					box.height,
					Math.min((plate.round ?? 0) * first.size, width / 2, box.height / 2),
				);
			}
			// Fits the gradient of colorOf to the box: a height of 80 gives size 100 and y 40, so
			// the colours run from -40 to 40.
			const color = colorOf(context, paint, {
				...first,
				y: box.height / 2,
				size: box.height / 0.8,
			});
			if (paint.outline) {
				context.strokeStyle = color;
				context.lineWidth = paint.outline * first.size;
				context.stroke();
			} else {
				context.fillStyle = color;
				context.fill();
			}
			context.restore();
		}
	}

	/** Lets the box of a word begin where that of the word before it lies, on the same line. */
	#glide(
		box: { x: number; width: number },
		{ word, line }: Letter,
		{ room, glideSec = 1 }: Plate,
		timeSec: number,
	): void {
		const before = this.#letters.filter((letter) => letter.word === word - 1);
		// The first word and a word that opens a line have nothing to glide from and keep their
		// own box.
		if (before[0]?.line !== line) return;
		const from = this.#boxOf(before, room);
		const passed = (timeSec - this.#voice.startOf(word)) / glideSec;
		// Is 1 until the word is said, so the box waits on the word before. Halfway, 0.125 is
		// left: from 100 to 300 it stands at 275.
		const left = (1 - within(passed)) ** 3;
		box.x += (from.x - box.x) * left;
		box.width += (from.width - box.width) * left;
	}

	#drawSign(
		context: Context,
		{ color }: Paint,
		{ text, size, end = false }: NonNullable<Paint["sign"]>,
		timeSec: number,
	): void {
		const [first] = this.#letters;
		if (!first) return;
		const box = this.#boxOf(this.#letters, [0, 0, 0]);
		const opacity = context.globalAlpha;
		const seen = this.#moves.apply(context, first, timeSec, "all");
		context.globalAlpha = opacity * Math.max(seen, 0);
		this.#setFont(context, size * this.#size, 0);
		context.fillStyle = String(color);
		// An opening sign goes to the side where reading begins and a closing one to the other, so
		// right-to-left text swaps them.
		const isLeft = first.isRightToLeft === end;
		context.fillText(
			text,
			isLeft ? box.x : box.x + box.width,
			end
				? box.y + box.height + size * this.#size * 0.7
				: box.y + size * this.#size * 0.45,
		);
	}

	/** Around letters, as high as their lines. */
	#boxOf(letters: readonly Letter[], [side, above, below]: Plate["room"]) {
		const lefts = letters.map(({ x, width }) => x - width / 2);
		const rights = letters.map(({ x, width }) => x + width / 2);
		const lines = letters.map(({ line }) => this.#lines[line] as Line);
		const tops = lines.map(({ y, up, size }) => y - Math.max(up, size * 0.9));
		// At least 0.2 of the size, so lines without deep letters get the same lower edge as one
		// another.
		const bottoms = lines.map(
			({ y, down, size }) => y + Math.max(down - size * 0.05, size * 0.2),
		);
		const size = letters[0]?.size ?? 0;
		const x = Math.min(...lefts) - side * size;
		const bottom = Math.max(...bottoms) + below * size;
		// What covers a line's lower part only is as high below deep letters.
		const isLow = above < -0.2;
		// Counting up from the bottom keeps the height the same however deep the letters reach:
		// size 100, above -0.7 and below 0 make it 40.
		const y = isLow
			? bottom - (1.1 + above + below) * size
			: Math.min(...tops) - above * size;
		return {
			x,
			y,
			width: Math.max(...rights) + side * size - x,
			height: bottom - y,
		};
	}

	#setFont(context: Context, size: number, paragraph: number): void {
		// Measuring and drawing both come through here, which keeps the measured widths true for
		// what is drawn.
		const { families, restFamilies = families, weight } = this.type;
		const isThin = paragraph > 0 && this.design.restType?.isThin;
		context.font = `${isThin ? 400 : weight} ${size}px ${paragraph > 0 ? restFamilies : families}`;
	}
}

function capitalized(
	words: string,
	{ capitals, restType }: WordsDesign,
): string {
	// Splits before each line break and keeps it, so joining the rest again loses nothing.
	const [first = "", ...rest] = words.split(/(?=\r\n|[\r\n])/);
	const large = (text: string, isLarge = capitals) =>
		isLarge ? text.toUpperCase() : text;
	// When the rest says nothing about capitals, undefined brings in the default and it follows
	// the first paragraph; false keeps it as written.
	return large(first) + large(rest.join(""), restType?.capitals);
}

const within = (part: number) => Math.max(0, Math.min(part, 1));

function colorOf(
	context: Context,
	{ color, colors, restColor }: Paint,
	{ word, y, size, paragraph }: Letter,
): string | CanvasGradient {
	// The order decides: a colour for the rest wins over a list, and a list over the plain colour
	// or pair.
	if (restColor && paragraph > 0) return restColor;
	// Colours go round by word: with 3 of them, word 4 takes the one at index 1.
	if (colors) return colors[word % colors.length] as string;
	if (typeof color === "string") return color;
	// Runs from near the top of the letters down to the baseline, in the same coordinates the
	// letter is drawn in.
	const gradient = context.createLinearGradient(0, y - size * 0.8, 0, y);
	gradient.addColorStop(0, color[0]);
	gradient.addColorStop(1, color[1]);
	return gradient;
}
