import { breakWords } from "./breakWords.ts";
import { MovingWords } from "./movingWords.ts";
import { Voice } from "./voice.ts";

type Context = OffscreenCanvasRenderingContext2D;

/** What is gone sooner is shown together with the next word: nobody could read it. */
const shortestSec = 0.22;

/** Words of which only the one is seen that is being said. */
export class WordByWord {
	readonly #parts: { startSec: number; words: MovingWords }[] = [];

	constructor(
		words: string,
		area: ConstructorParameters<typeof MovingWords>[1],
		type: ConstructorParameters<typeof MovingWords>[2],
		design: ConstructorParameters<typeof MovingWords>[3],
		context: Context,
		times: readonly number[] = [],
	) {
		const pieces = breakWords(words);
		const voice = new Voice(times, pieces.length);
		let text = "";
		let startSec = 0;
		for (const [word, piece] of pieces.entries()) {
			if (!text) startSec = voice.startOf(word);
			text += piece;
			if (voice.startOf(word + 1) - startSec < shortestSec) continue;
			const part = new MovingWords(text.trim(), area, type, design, context);
			this.#parts.push({ startSec, words: part });
			text = "";
		}
	}

	get endSec(): number {
		const last = this.#parts.at(-1);
		return last ? last.startSec + last.words.endSec : 0;
	}

	draw(context: Context, timeSec: number): void {
		const isBegun = ({ startSec }: { startSec: number }) => startSec <= timeSec;
		const part = this.#parts.findLast(isBegun) ?? this.#parts[0];
		part?.words.draw(context, timeSec - part.startSec);
	}
}
