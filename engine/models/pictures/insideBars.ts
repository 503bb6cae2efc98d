import type { MaskPicture } from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Area } from "../../render/placement.ts";

/** Bars are as dark as this, from 0 to 255, also where they were compressed. */
const brightestBar = 24;
/** So many lines across a picture tell where its bars end. */
const linesAcross = 48;
/** Narrower ones, by the picture's side, are its own dark edge. */
const narrowestBarShare = 0.01;
/** What is darker than that everywhere is no picture between bars. */
const leastLightInside = 0.2;

/**
 * Looks at a picture without the black bars at its sides: models take their edges for those of
 * things, and what lies between for a part of the subject.
 */
export async function insideBars<Found extends MaskPicture>(
	picture: ImageBitmap,
	look: (picture: ImageBitmap) => Promise<Found | undefined>,
): Promise<Found | undefined> {
	const [left, right] = insideOf(picture, true);
	const [top, bottom] = insideOf(picture, false);
	const { width, height } = picture;
	const inside = { left, top, width: right - left, height: bottom - top };
	if (inside.width === width && inside.height === height) return look(picture);
	const part = await createImageBitmap(
		picture,
		left,
		top,
		inside.width,
		inside.height,
	);
	try {
		const found = await look(part);
		return found && { ...found, ...placed(found, inside, picture) };
	} finally {
		part.close();
	}
}

/** Where the picture begins and ends between its bars, across or down. */
function insideOf(
	picture: ImageBitmap,
	isAcross: boolean,
): [from: number, to: number] {
	const { width, height } = picture;
	const length = isAcross ? width : height;
	const other = isAcross ? height : width;
	const size = isAcross
		? { width, height: linesAcross }
		: { width: linesAcross, height };
	const { context } = readableCanvas(size);
	for (let line = 0; line < linesAcross; line++) {
		const at = Math.floor(((line + 0.5) / linesAcross) * other);
		if (isAcross)
			context.drawImage(picture, 0, at, width, 1, 0, line, width, 1);
		else context.drawImage(picture, at, 0, 1, height, line, 0, 1, height);
	}
	const { data } = context.getImageData(0, 0, size.width, size.height);
	const isBar = (place: number) => {
		for (let line = 0; line < linesAcross; line++) {
			const at =
				4 * (isAcross ? line * width + place : place * linesAcross + line);
			for (let color = at; color < at + 3; color++)
				if ((data[color] as number) > brightestBar) return false;
			// What is see-through is no bar.
			if (data[at + 3] !== 255) return false;
		}
		return true;
	};
	let [from, to] = [0, length];
	while (from < length && isBar(from)) from++;
	while (to > from && isBar(to - 1)) to--;
	if (to - from < leastLightInside * length) return [0, length];
	const least = narrowestBarShare * length;
	return [from < least ? 0 : from, length - to < least ? length : to];
}

function placed(
	{ alpha, width }: MaskPicture,
	{ left, top, height }: Area,
	whole: ImageBitmap,
): MaskPicture {
	const all = new Uint8Array(whole.width * whole.height);
	for (let row = 0; row < height; row++)
		all.set(
			alpha.subarray(row * width, (row + 1) * width),
			(top + row) * whole.width + left,
		);
	return { width: whole.width, height: whole.height, alpha: all };
}
