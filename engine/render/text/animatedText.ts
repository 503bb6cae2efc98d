import type { TextContent } from "../framePlan.ts";
import type { OpenFile } from "../openFile.ts";
import { loadFontsFor } from "./fonts.ts";
import {
	type LottieAnimation,
	loadLottie,
	resizeLottie,
} from "./lottiePlayer.ts";
import {
	personalizeAnimation,
	type TextAnimation,
} from "./personalAnimation.ts";

/** A vector animation that shows the user's words, drawn on a canvas of its own. */
export class AnimatedText {
	readonly canvas: OffscreenCanvas;
	/** The animation's own size, for its shape. */
	readonly width: number;
	readonly height: number;
	private shown = "";

	private constructor(
		private readonly animation: TextAnimation,
		private readonly player: LottieAnimation,
		context: OffscreenCanvasRenderingContext2D,
		private readonly loop: boolean,
	) {
		this.canvas = context.canvas;
		this.width = animation.w;
		this.height = animation.h;
	}

	static async load(
		text: TextContent,
		openFile: OpenFile,
	): Promise<AnimatedText> {
		const animation = JSON.parse(text.animationJson) as TextAnimation;
		const families = await loadFontsFor(
			text.words || text.animationJson,
			text,
			openFile,
		);
		const context = newContext();
		personalizeAnimation(animation, text.words, families, (font) => {
			context.font = font;
			return (words) => context.measureText(words).width / 100;
		});
		const player = await loadLottie(animation, context);
		return new AnimatedText(animation, player, context, text.loop);
	}

	/**
	 * Draws a moment, `width` pixels wide; its last picture holds unless it loops. False
	 * when the canvas shows it already.
	 */
	draw(timeSec: number, width: number): boolean {
		const { ip, op, fr } = this.animation;
		const length = Math.max(op - ip, 1);
		const frame = timeSec * fr;
		const shownFrame = this.loop
			? frame % length
			: Math.min(Math.max(frame, 0), length - 1);
		const size = Math.max(1, Math.round(width));
		const shown = `${shownFrame} ${size}`;
		if (shown === this.shown) return false;
		this.shown = shown;
		const isResized = this.canvas.width !== size;
		if (isResized)
			resizeLottie(
				this.player,
				size,
				Math.max(1, Math.round((size * this.height) / this.width)),
			);
		this.player.goToAndStop(shownFrame, true);
		return isResized || this.player.renderer.globalData._mdf;
	}

	close(): void {
		this.player.destroy();
	}
}

function newContext(): OffscreenCanvasRenderingContext2D {
	const context = new OffscreenCanvas(1, 1).getContext("2d");
	if (!context) throw new Error("This device can't draw text.");
	return context;
}
