import { formatDecimal } from "../../../../ui/formatDecimal.ts";
import { navigatorColorScheme } from "../../../../ui/theme/theme.ts";
import { textPicture } from "./textPicture.ts";

/** How long an item is whose edge lies at `x`, in pixels from the left of the view. */
export interface HeldLength {
	x: number;
	seconds: number;
}

const top = 2;
const width = 64;
const height = 20;
const font = '500 11px "Lexend Variable", sans-serif';
const color = "#1c0b0c";

/** Tells the length over the edge that a finger drags. */
export function paintLength(
	context: CanvasRenderingContext2D,
	{ x, seconds }: HeldLength,
): void {
	const middle = Math.round(x);
	context.fillStyle = navigatorColorScheme().primary;
	context.beginPath();
	context.roundRect(middle - width / 2, top, width, height, height / 2);
	context.fill();
	// Sign by sign: a picture of each new length would take longer than all the rest.
	const signs = [...`${formatDecimal(seconds, 1)} s`].map((sign) =>
		textPicture(sign, font, color),
	);
	const textWidth = signs.reduce((sum, sign) => sum + sign.width, 0);
	let left = middle - Math.round(textWidth / 2);
	for (const { image, width, height } of signs) {
		context.drawImage(image, left, top + 4, width, height);
		left += width;
	}
}
