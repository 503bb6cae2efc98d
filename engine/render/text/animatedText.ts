/*
 * Draws an animation described in JSON, with the user's words in it, onto a canvas of its own.
 * Loading parses the animation, waits for the fonts and only then builds a painter for each text,
 * all sharing one context. Drawing paints those texts in order for a requested time and width. The
 * canvas is reused, so a picture must be taken before the next draw replaces it.
 */
import type { TextContent } from "../framePlan.ts";
import type { OpenFile } from "../openFile.ts";
import { loadFontsFor } from "./fonts.ts";
import { MovingWords } from "./movingWords.ts";
import { type TextAnimation, textsOf } from "./textAnimation.ts";
import { WordByWord } from "./wordByWord.ts";

/** A vector animation that shows the user's words, drawn on a canvas of its own. */
export class AnimatedText {
	/** The animation's own size, for its shape. */
	readonly width: number;
	readonly height: number;
	private shown = "";

	private constructor(
		{ w, h }: TextAnimation,
		private readonly texts: readonly (MovingWords | WordByWord)[],
		private readonly context: OffscreenCanvasRenderingContext2D,
		/** After so many seconds it begins anew. */
		private readonly loopSec: number | undefined,
	) {
		this.width = w;
		this.height = h;
	}

	static async load(
		content: TextContent,
		openFile: OpenFile,
	): Promise<AnimatedText> {
		const animation = JSON.parse(content.animationJson) as TextAnimation;
		const texts = textsOf(animation, content.words);
		const words = texts.map((text) => text.words).join("");
		const isBold = texts.some(({ weight }) => Number(weight) > 500);
		const families = await loadFontsFor(words, content, openFile, isBold);
		const restFont = texts[0]?.design.restType?.font;
		// Only the file name changes: with `restFont` "B", "fonts/A.ttf" becomes "fonts/B.ttf".
		// Without one, "$&" puts the matched name back.
		const fontPath = content.fontPath.replace(
			/[^/]+(?=\.\w+$)/,
			restFont ?? "$&",
		);
		const restFamilies = restFont
			? await loadFontsFor(words, { ...content, fontPath }, openFile, isBold)
			: families;
		const context = newContext();
		// Frames 0 to 90 at 30 a second loop after 3 seconds. Counting at least one frame keeps
		// the loop above zero.
		const { op, ip, fr } = animation;
		return new AnimatedText(
			animation,
			texts.map(
				({ words, area, design, ...type }) =>
					new (design.isWordByWord ? WordByWord : MovingWords)(
						words,
						area,
						{ ...type, families, restFamilies },
						design,
						context,
						content.wordTimes,
					),
			),
			context,
			content.loop ? Math.max(op - ip, 1) / fr : undefined,
		);
	}

	get canvas(): OffscreenCanvas {
		return this.context.canvas;
	}

	/** Draws a moment, `width` pixels wide. False when the canvas shows it already. */
	draw(timeSec: number, width: number): boolean {
		const { loopSec, context, canvas } = this;
		const endSec = Math.max(...this.texts.map((text) => text.endSec));
		const time = Math.max(0, loopSec ? timeSec % loopSec : timeSec);
		// Past the last text's end the time stands still, so later calls find the same key and
		// paint nothing.
		const shownSec = Math.min(time, endSec);
		const size = Math.max(1, Math.round(width));
		const shown = `${shownSec} ${size}`;
		if (shown === this.shown) return false;
		this.shown = shown;
		const scale = size / this.width;
		const height = Math.max(1, Math.round(this.height * scale));
		// Setting a canvas size also empties it, so clearing is needed only when the size stays.
		if (canvas.width !== size || canvas.height !== height) {
			canvas.width = size;
			canvas.height = height;
		} else context.clearRect(0, 0, size, height);
		context.save();
		context.scale(scale, scale);
		for (const text of this.texts) text.draw(context, shownSec);
		context.restore();
		return true;
	}
}

function newContext(): OffscreenCanvasRenderingContext2D {
	const context = new OffscreenCanvas(1, 1).getContext("2d");
	if (!context) throw new Error("This device can't draw text.");
	return context;
}
