import { rulerLabel, rulerSteps } from "./rulerSteps.ts";

const rulerHeight = 24;

const labelFont = '500 10px "Lexend Variable", sans-serif';
/** A label begins this far after its line. */
const labelGap = 4;
const labelWidth = 40;
const labelHeight = 14;
const mostLabels = 100;

interface RulerSight {
	pixelsPerSecond: number;
	/** Where the project starts, in pixels from the left. */
	startsAt: number;
	width: number;
	totalSec: number;
	color: string;
}

/** Draws the seconds above the tracks, as far as they are seen. */
export function paintTimeRuler(
	context: CanvasRenderingContext2D,
	{ pixelsPerSecond, startsAt, width, totalSec, color }: RulerSight,
): void {
	const { labelSec, tickSec } = rulerSteps(pixelsPerSecond);
	context.fillStyle = color;
	// A label reaches into view from before it.
	const firstSec = (-startsAt - labelWidth) / pixelsPerSecond;
	for (
		let tick = Math.max(0, Math.floor(firstSec / tickSec));
		tick * tickSec <= totalSec;
		tick++
	) {
		const time = tick * tickSec;
		const x = Math.round(startsAt + time * pixelsPerSecond);
		if (x > width) break;
		const hasLabel = time % labelSec < tickSec * 0.01;
		const height = hasLabel ? 10 : 5;
		context.globalAlpha = hasLabel ? 0.7 : 0.4;
		context.fillRect(x, rulerHeight - height, 1, height);
		if (!hasLabel) continue;
		context.globalAlpha = 1;
		context.drawImage(
			labelPicture(rulerLabel(time), color),
			x + labelGap,
			2,
			labelWidth,
			labelHeight,
		);
	}
	context.globalAlpha = 1;
}

const labels = new Map<string, ImageBitmap>();

/**
 * Each label is written once. A font set on a canvas of the page makes the browser work
 * out the page's styles first, which costs more than the whole ruler.
 */
function labelPicture(label: string, color: string): ImageBitmap {
	const key = `${label} ${color}`;
	const known = labels.get(key);
	if (known) return known;
	const picture = new OffscreenCanvas(
		labelWidth * devicePixelRatio,
		labelHeight * devicePixelRatio,
	);
	const context = picture.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.scale(devicePixelRatio, devicePixelRatio);
	context.fillStyle = color;
	context.font = labelFont;
	context.textBaseline = "top";
	// Else it would begin at the right edge where the page does.
	context.direction = "ltr";
	context.fillText(label, 0, 1);
	if (labels.size >= mostLabels) labels.clear();
	const made = picture.transferToImageBitmap();
	labels.set(key, made);
	return made;
}
