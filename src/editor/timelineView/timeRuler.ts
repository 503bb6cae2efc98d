import { rulerLabel, rulerSteps } from "./rulerSteps.ts";
import { pixelRatio, type Stretch, StretchCanvas } from "./stretchCanvas.ts";
import type { TimelineSight } from "./timelineBlocks.ts";

const rulerHeight = 24;

const labelFont = '500 10px "Lexend Variable", sans-serif';

const labelWidth = 40;
const labelHeight = 14;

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
		paintLabel(context, rulerLabel(time), x + 4, color);
	}
}

const characters = "0123456789:";
const cellWidth = 10;

interface Glyphs {
	color: string;
	picture: OffscreenCanvas;
	widths: number[];
}

let glyphs: Glyphs | undefined;

/**
 * The characters of all labels, drawn once. A font set on a canvas of the page makes the
 * browser work out the page's styles first, which costs more than the whole ruler.
 */
function glyphsIn(color: string): Glyphs {
	if (glyphs?.color === color) return glyphs;
	const picture = new OffscreenCanvas(
		characters.length * cellWidth * pixelRatio,
		labelHeight * pixelRatio,
	);
	const context = picture.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.scale(pixelRatio, pixelRatio);
	context.fillStyle = color;
	context.font = labelFont;
	context.textBaseline = "top";
	const widths = [...characters].map((character, at) => {
		context.fillText(character, at * cellWidth, 1);
		return context.measureText(character).width;
	});
	glyphs = { color, picture, widths };
	return glyphs;
}

function paintLabel(
	context: CanvasRenderingContext2D,
	label: string,
	left: number,
	color: string,
): void {
	const { picture, widths } = glyphsIn(color);
	let x = left;
	for (const character of label) {
		const at = characters.indexOf(character);
		context.drawImage(
			picture,
			...([at * cellWidth * pixelRatio, 0] as const),
			...([cellWidth * pixelRatio, labelHeight * pixelRatio] as const),
			...([x, 2, cellWidth, labelHeight] as const),
		);
		x += widths[at] ?? 0;
	}
}
