import { giveBack, takeCanvas } from "./canvasStock.ts";

/** A stretch of a strip, in pixels from the strip's start. */
export interface Stretch {
	from: number;
	to: number;
}

type PaintStretch = (
	context: CanvasRenderingContext2D,
	stretch: Stretch,
) => void;

/** Sharp enough for any phone; with whole numbers pictures fit unscaled. */
export const pixelRatio = devicePixelRatio > 1 ? 2 : 1;

/**
 * Paints a strip that is far longer than the screen. Its canvas covers what is in view
 * and a little more, so that moving it rarely means painting.
 */
export class StretchCanvas {
	#canvas?: HTMLCanvasElement;
	#painted: Stretch = { from: 0, to: 0 };
	#look = "";

	constructor(
		/** Where the canvas stands while there is something to show. */
		readonly place: HTMLElement,
		private readonly height: number,
	) {}

	/** `look` names all that changes how the strip looks; `near` is what may soon be seen. */
	show(seen: Stretch, near: Stretch, look: string, paint: PaintStretch): void {
		const painted = this.#painted;
		const isCovered = painted.from <= seen.from && seen.to <= painted.to;
		if (this.#canvas && isCovered && look === this.#look) return;
		// Whole pixels: anything between two is dearer to draw, and blurred.
		const from = Math.floor(near.from);
		this.#painted = { from, to: near.to };
		this.#look = look;
		const canvas = this.#canvasFor(Math.ceil((near.to - from) * pixelRatio));
		canvas.style.left = `${from}px`;
		const context = canvas.getContext("2d") as CanvasRenderingContext2D;
		context.setTransform(1, 0, 0, 1, 0, 0);
		context.clearRect(0, 0, canvas.width, canvas.height);
		context.setTransform(pixelRatio, 0, 0, pixelRatio, -from * pixelRatio, 0);
		paint(context, this.#painted);
	}

	/** Paints something into what is there already. */
	add(paint: (context: CanvasRenderingContext2D) => void): void {
		const context = this.#canvas?.getContext("2d");
		if (context) paint(context);
	}

	/** Leaves its canvas to others until it is shown again. */
	free(): void {
		if (this.#canvas) giveBack(this.#canvas);
		this.#canvas = undefined;
	}

	#canvasFor(width: number): HTMLCanvasElement {
		if (this.#canvas && this.#canvas.width >= width) return this.#canvas;
		this.free();
		const canvas = takeCanvas(width, this.height * pixelRatio);
		canvas.style.cssText = `position: absolute; top: 0; max-width: none; width: ${
			canvas.width / pixelRatio
		}px; height: ${this.height}px`;
		this.place.append(canvas);
		this.#canvas = canvas;
		return canvas;
	}
}
