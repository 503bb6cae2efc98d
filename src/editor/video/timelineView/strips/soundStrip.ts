/*
 * Paints the waveform of a sound and darkens its fades, on a canvas that covers only what is near
 * the view. Each show first loads the levels if the item's path is another one, then gives the
 * canvas a text of all that shapes the picture. The canvas paints again only when that text
 * changes or the view leaves the painted stretch. News from the levels goes to the loaded
 * callback; painting waits for the next show.
 */
import { type Waveform, waveforms } from "../../../../native/waveforms.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import type { ItemStrip } from "./itemStrip.ts";
import { type Stretch, StretchCanvas } from "./stretchCanvas.ts";

/** How loud a sound is, with its fades. */
export class SoundStrip implements ItemStrip {
	readonly #canvas: StretchCanvas;
	#path?: string;
	#levels?: Waveform;
	#stopListening = () => {};

	constructor(
		place: HTMLElement,
		private readonly height: number,
		private readonly pathOf: (item: TimelineItem) => string,
		private readonly loaded: () => void,
	) {
		this.#canvas = new StretchCanvas(place, height);
	}

	show(
		item: TimelineItem,
		pixelsPerSecond: number,
		seen: Stretch,
		near: Stretch,
	) {
		this.#load(this.pathOf(item));
		const levels = this.#levels;
		const { trimStartSec, durationSec, audioFadeInSec, audioFadeOutSec } = item;
		// With measuredSec in it, the same item is painted anew once more of its sound is
		// measured.
		const look = [
			...[this.#path, levels?.measuredSec, pixelsPerSecond, trimStartSec],
			...[durationSec, audioFadeInSec, audioFadeOutSec],
		].join();
		this.#canvas.show(seen, near, look, (context, stretch) => {
			if (!levels) return;
			context.fillStyle = "#ffffffb3";
			// At 100 pixels per second, a trim of 2 s puts the sound's start at -200, so the block
			// begins with second 2.
			paintWaveform(context, levels, this.height, {
				stretch,
				left: -trimStartSec * pixelsPerSecond,
				width: (levels.upper.length / levels.perSecond) * pixelsPerSecond,
			});
			context.fillStyle = "#00000066";
			paintFades(
				context,
				durationSec * pixelsPerSecond,
				this.height,
				audioFadeInSec * pixelsPerSecond,
				audioFadeOutSec * pixelsPerSecond,
			);
		});
		return [];
	}

	refresh(): void {}

	free(): void {
		this.#stopListening();
		// Without a path, the next show loads and listens again, even for the same sound.
		this.#path = undefined;
		this.#canvas.free();
	}

	#load(path: string): void {
		if (path === this.#path) return;
		this.#path = path;
		this.#stopListening();
		this.#levels = path ? waveforms.of(path) : undefined;
		this.#stopListening = this.#levels?.listen(this.loaded) ?? (() => {});
	}
}

interface Wave {
	/** The part to paint. */
	stretch: Stretch;
	/** Where the whole sound lies. */
	left: number;
	width: number;
}

/** Fills the shape between the upper and the lower swings of a sound. */
function paintWaveform(
	context: CanvasRenderingContext2D,
	{ upper, lower }: Pick<Waveform, "upper" | "lower">,
	height: number,
	{ stretch, left, width }: Wave,
): void {
	// A single level would otherwise divide by zero.
	const step = upper.length > 1 ? width / (upper.length - 1) : width;
	const first = Math.max(0, Math.floor((stretch.from - left) / step));
	const last = Math.min(
		upper.length - 1,
		Math.ceil((stretch.to - left) / step),
	);
	// The cube flattens quiet parts: 0.5 becomes 0.125, which is 5% of the height from the middle.
	const swing = (level = 0) => Math.min(Math.max(level, 0), 1) ** 3;
	const y = (level: number) => height * (0.5 - 0.4 * level);
	context.beginPath();
	for (let at = first; at <= last; at++)
		context.lineTo(left + at * step, y(swing(upper[at])));
	// Going back along the lower swings makes one closed outline.
	for (let at = last; at >= first; at--)
		context.lineTo(left + at * step, y(-swing(lower[at])));
	context.fill();
}

/** Shades what a sound loses while it comes and goes. */
function paintFades(
	context: CanvasRenderingContext2D,
	width: number,
	height: number,
	fadeIn: number,
	fadeOut: number,
): void {
	const [into, out] = [fadeIn, fadeOut].map((f) => Math.min(f, width)) as [
		number,
		number,
	];
	context.beginPath();
	context.moveTo(0, 0);
	context.lineTo(into, 0);
	context.bezierCurveTo(0.85 * into, 0, 0, 0.85 * height, 0, height);
	context.moveTo(width - out, 0);
	context.lineTo(width, 0);
	context.lineTo(width, height);
	context.bezierCurveTo(
		width,
		0.85 * height,
		width - 0.85 * out,
		0,
		width - out,
		0,
	);
	// One fill for both fades shades their overlap only once.
	context.fill();
}
