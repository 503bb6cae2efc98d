import { pixelRatio, type Stretch, StretchCanvas } from "./stretchCanvas.ts";
import type { TimelineSight } from "./timelineBlocks.ts";

const rulerHeight = 24;

const labelFont = '500 10px "Lexend Variable", sans-serif';

const labelWidth = 40;
const labelHeight = 14;

const steps = [
	{ from: 150, labelSec: 1, tickSec: 0.25 },
	{ from: 60, labelSec: 1, tickSec: 0.5 },
	{ from: 20, labelSec: 5, tickSec: 1 },
	{ from: 7, labelSec: 30, tickSec: 5 },
	{ from: 0, labelSec: 60, tickSec: 10 },
] as const;

export function rulerSteps(pixelsPerSecond: number) {
	return steps.find(({ from }) => pixelsPerSecond >= from) ?? steps[4];
}

/** Minutes and seconds, such as 1:05. */
export function rulerLabel(timeSec: number): string {
	const seconds = Math.round(timeSec);
	const rest = String(seconds % 60).padStart(2, "0");
	return `${Math.floor(seconds / 60)}:${rest}`;
}

/** The seconds above the tracks. */
export class TimeRuler {
	readonly #canvas: StretchCanvas;
	#theme?: string;
	#color = "";

	constructor(place: HTMLElement) {
		this.#canvas = new StretchCanvas(place, rulerHeight);
	}

	show(
		{ pixelsPerSecond, offset, width, near }: TimelineSight,
		totalSec: number,
	): void {
		// The last label reaches beyond its line.
		const end = totalSec * pixelsPerSecond + labelWidth;
		const within = (x: number) => Math.min(Math.max(0, x), end);
		const stretch = (beyond: number) => ({
			from: within(offset - width / 2 - beyond),
			to: within(offset + width / 2 + beyond),
		});
		const color = this.#colorNow();
		// A project that gets longer or shorter out of sight changes nothing here.
		const isEndFar = end > offset + width / 2 + 2 * near;
		this.#canvas.show(
			stretch(0),
			stretch(near),
			[pixelsPerSecond, isEndFar || totalSec, color].join(),
			(context, painted) =>
				paintTimeRuler(context, painted, pixelsPerSecond, totalSec, color),
		);
	}

	/** Asked only when it may have changed, for asking costs a layout. */
	#colorNow(): string {
		const { theme } = document.documentElement.dataset;
		if (theme !== this.#theme || !this.#color) {
			this.#theme = theme;
			this.#color = getComputedStyle(this.#canvas.place).color;
		}
		return this.#color;
	}
}

/** Draws the part of the ruler that lies in the stretch, up to the end of the project. */
function paintTimeRuler(
	context: CanvasRenderingContext2D,
	{ from, to }: Stretch,
	pixelsPerSecond: number,
	totalSec: number,
	color: string,
): void {
	const { labelSec, tickSec } = rulerSteps(pixelsPerSecond);
	context.fillStyle = color;
	// A label reaches a little way into the stretch from before it.
	const first = Math.max(
		0,
		Math.floor((from - labelWidth) / pixelsPerSecond / tickSec),
	);
	for (let tick = first; tick * tickSec <= totalSec; tick++) {
		const time = tick * tickSec;
		const x = time * pixelsPerSecond;
		if (x > to) return;
		const hasLabel = time % labelSec < tickSec * 0.01;
		const height = hasLabel ? 10 : 5;
		context.globalAlpha = hasLabel ? 0.7 : 0.4;
		context.fillRect(x, rulerHeight - height, 1, height);
		if (!hasLabel) continue;
		context.globalAlpha = 1;
		const label = labelPicture(rulerLabel(time), color);
		context.drawImage(label, x + 4, 2, labelWidth, labelHeight);
	}
}

const labelPictures = new Map<string, OffscreenCanvas>();
const mostLabelPictures = 300;

/**
 * A label drawn once. A font set on a canvas of the page makes the browser work out the
 * page's styles first, which costs more than the whole ruler.
 */
function labelPicture(label: string, color: string): OffscreenCanvas {
	const key = `${label} ${color}`;
	const known = labelPictures.get(key);
	if (known) return known;
	const picture = new OffscreenCanvas(
		labelWidth * pixelRatio,
		labelHeight * pixelRatio,
	);
	const context = picture.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.scale(pixelRatio, pixelRatio);
	context.fillStyle = color;
	context.font = labelFont;
	context.textBaseline = "top";
	context.fillText(label, 0, 1);
	if (labelPictures.size >= mostLabelPictures) labelPictures.clear();
	labelPictures.set(key, picture);
	return picture;
}
