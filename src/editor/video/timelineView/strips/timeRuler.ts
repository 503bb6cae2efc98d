import { rulerLabel, rulerSteps } from "./rulerSteps.ts";
import { textPicture } from "./textPicture.ts";

const rulerHeight = 24;

const labelFont = '500 10px "Lexend Variable", sans-serif';
/** A label begins this far after its line. */
const labelGap = 4;
const longestLabel = 40;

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
	const { labelSec, numberSec, tickSec } = rulerSteps(pixelsPerSecond);
	context.fillStyle = color;
	// A label reaches into view from before it.
	const firstSec = (-startsAt - longestLabel) / pixelsPerSecond;
	for (
		let tick = Math.max(0, Math.floor(firstSec / tickSec));
		tick * tickSec <= totalSec;
		tick++
	) {
		const time = tick * tickSec;
		const x = Math.round(startsAt + time * pixelsPerSecond);
		if (x > width) break;
		const isAt = (stepSec: number) => time % stepSec < tickSec * 0.01;
		const hasLabel = isAt(labelSec);
		const height = hasLabel ? 10 : 5;
		context.globalAlpha = hasLabel ? 0.7 : 0.4;
		context.fillRect(x, rulerHeight - height, 1, height);
		if (!isAt(numberSec)) continue;
		context.globalAlpha = hasLabel ? 1 : 0.7;
		const label = textPicture(rulerLabel(time), labelFont, color);
		context.drawImage(label.image, x + labelGap, 2, label.width, label.height);
	}
	context.globalAlpha = 1;
}
