import { boxBlur } from "../mask/boxBlur.ts";
import { drawMask, type MaskPicture } from "../mask/maskPicture.ts";
import { readableCanvas } from "../media/readableCanvas.ts";
import type { Size } from "../render/placement.ts";
import { growRaster, type Margins, type Sides } from "./growRaster.ts";
import { judgedSide, poorSides } from "./poorSides.ts";

/** More takes a phone too long, and what lies at the edge of a photo needs no more. */
const mostPixels = 8_000_000;
/** Around what there is only once, by the longer side: a subject's shadow and its edge. */
const aroundSubject = 1 / 120;

/** What a photo shows that must not go on beyond its sides. */
export interface Apart {
	/** What the photo is about: it is not seen twice. */
	subject?: MaskPicture;
	/** The lines around a scanned photo, by fractions of its width and height. */
	border?: Margins;
}

const noBorder: Margins = { top: 0, right: 0, bottom: 0, left: 0 };

/**
 * A picture that goes on beyond the sides of a photo, by fractions of its width and height. The
 * photo's own part of it is as before, without its border, but may be coarser: the photo belongs
 * over it. `poor` are the sides that didn't turn out well: people would see that they were made
 * up.
 */
export function growPicture(
	photo: ImageBitmap,
	{ top, right, bottom, left }: Margins,
	{ subject, border = noBorder }: Apart = {},
): { picture: OffscreenCanvas; poor: Sides } {
	const [across, down] = [1 + left + right, 1 + top + bottom];
	const pixels = photo.width * photo.height * across * down;
	const scale = Math.min(1, Math.sqrt(mostPixels / pixels));
	const margins = {
		top: Math.round(top * photo.height * scale),
		right: Math.round(right * photo.width * scale),
		bottom: Math.round(bottom * photo.height * scale),
		left: Math.round(left * photo.width * scale),
	};
	const width = Math.max(1, Math.round(photo.width * scale));
	const height = Math.max(1, Math.round(photo.height * scale));
	const size = {
		width: width + margins.left + margins.right,
		height: height + margins.top + margins.bottom,
	};
	const { canvas, context } = readableCanvas(size, "high");
	const place = [margins.left, margins.top, width, height] as const;
	let apart: Uint8Array | undefined;
	if (subject) {
		context.drawImage(drawMask(subject), ...place);
		const { data } = context.getImageData(0, 0, size.width, size.height);
		const covers = Float32Array.from(
			{ length: size.width * size.height },
			(_, at) => data[at * 4 + 3] as number,
		);
		const reach = Math.round(Math.max(width, height) * aroundSubject);
		const around = boxBlur(covers, size.width, size.height, reach);
		apart = Uint8Array.from(around, (cover) => (cover > 8 ? 2 : 0));
		context.clearRect(0, 0, size.width, size.height);
	}
	context.drawImage(photo, ...place);
	const picture = context.getImageData(0, 0, size.width, size.height);
	const within = {
		top: margins.top + Math.ceil(border.top * height),
		right: margins.right + Math.ceil(border.right * width),
		bottom: margins.bottom + Math.ceil(border.bottom * height),
		left: margins.left + Math.ceil(border.left * width),
	};
	growRaster(picture, within, apart);
	context.putImageData(picture, 0, 0);
	// What little is new where only a border was is no reason to give up.
	const judged = {
		top: margins.top && within.top,
		right: margins.right && within.right,
		bottom: margins.bottom && within.bottom,
		left: margins.left && within.left,
	};
	return { picture: canvas, poor: judge(canvas, judged, { width, height }) };
}

function judge(picture: OffscreenCanvas, margins: Margins, photo: Size): Sides {
	const scale = judgedSide / Math.max(photo.width, photo.height);
	const smaller = (length: number) => Math.round(length * scale);
	const size = {
		width: smaller(picture.width),
		height: smaller(picture.height),
	};
	const { context } = readableCanvas(size, "high");
	context.drawImage(picture, 0, 0, size.width, size.height);
	return poorSides(context.getImageData(0, 0, size.width, size.height), {
		top: smaller(margins.top),
		right: smaller(margins.right),
		bottom: smaller(margins.bottom),
		left: smaller(margins.left),
	});
}
