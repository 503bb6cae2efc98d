/** A stretch of a strip, in pixels from the strip's start. */
export interface Stretch {
	from: number;
	to: number;
}

export type PaintStretch = (
	context: CanvasRenderingContext2D,
	stretch: Stretch,
) => void;

const mostPixelRatio = 2;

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
		this.#painted = near;
		this.#look = look;
		const width = Math.ceil(near.to - near.from);
		const ratio = Math.min(devicePixelRatio, mostPixelRatio);
		const { canvas, height } = this;
		const [pixelWidth, pixelHeight] = [width * ratio, height * ratio].map(
			Math.ceil,
		) as [number, number];
		if (canvas.width !== pixelWidth) canvas.width = pixelWidth;
		if (canvas.height !== pixelHeight) canvas.height = pixelHeight;
		canvas.style.width = `${width}px`;
		canvas.style.height = `${height}px`;
		canvas.style.left = `${near.from}px`;
		const context = canvas.getContext("2d") as CanvasRenderingContext2D;
		context.setTransform(1, 0, 0, 1, 0, 0);
		context.clearRect(0, 0, pixelWidth, pixelHeight);
		context.setTransform(ratio, 0, 0, ratio, -near.from * ratio, 0);
		paint(context, near);
	}

	/** Gives its pixels back until it is seen again. */
	rest(): void {
		if (!this.#painted) return;
		this.#painted = undefined;
		this.canvas.width = 0;
	}
}
