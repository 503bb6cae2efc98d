/** A stretch of a strip, in pixels from the strip's start. */
export interface Stretch {
	from: number;
	to: number;
}

export type PaintStretch = (
	context: CanvasRenderingContext2D,
	stretch: Stretch,
) => void;

/** Sharp enough for any screen, and the same on all, so that pictures fit unscaled. */
export const pixelRatio = 2;
const spare = 256;

/**
 * A canvas for a strip that is far longer than the screen. It covers what is in view and
 * a little more, so that moving it rarely means painting.
 */
export class StretchCanvas {
	#painted?: Stretch;
	#look = "";

	constructor(
		readonly canvas: HTMLCanvasElement,
		private readonly height: number,
	) {}

	/** `look` names all that changes how the strip looks; `near` is what may soon be seen. */
	show(seen: Stretch, near: Stretch, look: string, paint: PaintStretch): void {
		const painted = this.#painted;
		const isCovered =
			painted && painted.from <= seen.from && seen.to <= painted.to;
		if (isCovered && look === this.#look) return;
		// Whole pixels: anything between two is dearer to draw, and blurred.
		const from = Math.floor(near.from);
		this.#painted = { from, to: near.to };
		this.#look = look;
		const { canvas, height } = this;
		const needed = Math.ceil((near.to - from) * pixelRatio);
		// A new size is dearer than all the painting.
		if (canvas.width < needed) {
			canvas.width = needed + spare;
			canvas.height = Math.ceil(height * pixelRatio);
			canvas.style.width = `${canvas.width / pixelRatio}px`;
			canvas.style.height = `${canvas.height / pixelRatio}px`;
		}
		canvas.style.left = `${from}px`;
		const context = canvas.getContext("2d") as CanvasRenderingContext2D;
		context.setTransform(1, 0, 0, 1, 0, 0);
		context.clearRect(0, 0, canvas.width, canvas.height);
		context.setTransform(pixelRatio, 0, 0, pixelRatio, -from * pixelRatio, 0);
		paint(context, { from, to: near.to });
	}

	/** Paints something into what is there already. */
	add(paint: (context: CanvasRenderingContext2D) => void): void {
		paint(this.canvas.getContext("2d") as CanvasRenderingContext2D);
	}

	/** Gives its pixels back until it is shown again. */
	free(): void {
		this.#painted = undefined;
		this.canvas.width = 0;
	}
}
