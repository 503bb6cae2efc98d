import type { OpenFile } from "../openFile.ts";
import { boxLineHeight, fitTextBox } from "./fitTextBox.ts";
import { loadFontsFor } from "./fonts.ts";

type Context = OffscreenCanvasRenderingContext2D | CanvasRenderingContext2D;

/** How words in a box are painted; lengths are parts of the font size. */
export interface BoxTextLook {
	color: string;
	outline?: { color: string; width: number };
	shadow?: { color: string; away: number; blur: number };
}

/** Words in a box, which they fill as far as they can. */
export interface BoxText {
	text: string;
	fontPath: string;
	fallbackFonts: readonly string[];
	look: BoxTextLook;
	/** Its middle, its size and how it is turned, in radians. */
	x: number;
	y: number;
	width: number;
	height: number;
	rotation: number;
}

/** Words stay this much below the size that fills their box. */
const filledShare = 0.95;

/** Paints words into their box, in the measure of the canvas. */
export async function paintBoxText(
	context: Context,
	item: BoxText,
	openFile: OpenFile,
): Promise<void> {
	const { text, look, x, y, width, height, rotation } = item;
	const font = { ...item, fontFamily: "" };
	const families = await loadFontsFor(text, font, openFile, true);
	context.save();
	context.font = `700 100px ${families}`;
	const measure = (words: string) => context.measureText(words).width / 100;
	const { size, lines } = fitTextBox(
		text,
		{ width, height },
		measure,
		filledShare,
	);
	context.translate(x, y);
	context.rotate(rotation);
	context.font = `700 ${size}px ${families}`;
	context.textAlign = "center";
	context.textBaseline = "middle";
	context.lineJoin = "round";
	const pitch = size * boxLineHeight;
	const draw = (paint: (line: string, y: number) => void) => {
		for (const [i, { text, isRightToLeft }] of lines.entries()) {
			context.direction = isRightToLeft ? "rtl" : "ltr";
			paint(text, (i - (lines.length - 1) / 2) * pitch);
		}
	};
	const { shadow, outline, color } = look;
	if (shadow) {
		context.shadowColor = shadow.color;
		context.shadowBlur = shadow.blur * size * scaleOf(context);
		const away = shadow.away * size * scaleOf(context);
		// Shadows fall to the same side, however the words are turned.
		context.shadowOffsetX = away;
		context.shadowOffsetY = away;
	}
	if (outline) {
		context.strokeStyle = outline.color;
		context.lineWidth = outline.width * 2 * size;
		draw((line, y) => context.strokeText(line, 0, y));
		context.shadowColor = "transparent";
	}
	context.fillStyle = color;
	draw((line, y) => context.fillText(line, 0, y));
	context.restore();
}

function scaleOf(context: Context): number {
	const { a, b } = context.getTransform();
	return Math.hypot(a, b);
}
