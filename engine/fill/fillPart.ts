import { readableCanvas } from "../photo/mask/pixels.ts";
import { fillHole } from "./fillHole.ts";

/** A picture that lies over a part of a photo, in the photo's pixels. */
export interface PartPicture {
	picture: OffscreenCanvas;
	left: number;
	top: number;
}

/** A mask's edge belongs to what it covers, and so does a little more around it. */
const rimShare = 1 / 400;
/** So much around a hole shows what belongs into it, by the longer side of the hole. */
const aroundShare = 0.8;

/**
 * What fits into the place that a mask covers, softly see-through at its edge; nothing when
 * it covers nothing. Only the surroundings of the hole are read, however large the photo is.
 */
export function fillPart(
	photo: ImageBitmap,
	mask: OffscreenCanvas,
): PartPicture | undefined {
	const { width, height } = photo;
	const rim = Math.max(2, Math.round(Math.max(width, height) * rimShare));
	const covered = coveredPart(mask);
	if (!covered) return undefined;
	const across = width / mask.width;
	const down = height / mask.height;
	const hole = grown(
		{
			left: Math.floor(covered.left * across),
			top: Math.floor(covered.top * down),
			right: Math.ceil(covered.right * across),
			bottom: Math.ceil(covered.bottom * down),
		},
		2 * rim,
		photo,
	);
	const longer = Math.max(hole.right - hole.left, hole.bottom - hole.top);
	const part = grown(hole, Math.round(longer * aroundShare) + 16, photo);
	const size = {
		width: part.right - part.left,
		height: part.bottom - part.top,
	};

	const { canvas, context } = readableCanvas(size);
	context.filter = `blur(${rim / 2}px)`;
	context.drawImage(mask, -part.left, -part.top, width, height);
	context.filter = "none";
	const covers = context.getImageData(0, 0, size.width, size.height).data;
	context.globalCompositeOperation = "copy";
	context.drawImage(photo, -part.left, -part.top);
	const around = context.getImageData(0, 0, size.width, size.height);
	const missing = new Uint8Array(size.width * size.height);
	for (let at = 0; at < missing.length; at++)
		missing[at] = (covers[at * 4 + 3] as number) > faintest ? 1 : 0;
	fillHole(around, missing);
	// The edge of the hole is both: what was there before, and what is now.
	for (let at = 0; at < missing.length; at++) {
		const cover = covers[at * 4 + 3] as number;
		const share = Math.min(1, Math.max(0, (cover - faintest) / soft));
		around.data[at * 4 + 3] = (around.data[at * 4 + 3] as number) * share;
	}
	canvas.width = hole.right - hole.left;
	canvas.height = hole.bottom - hole.top;
	context.putImageData(around, part.left - hole.left, part.top - hole.top);
	return { picture: canvas, left: hole.left, top: hole.top };
}

/** What a blurred mask covers less than this keeps what it shows. */
const faintest = 3;
/** From there on it covers so much more before nothing shines through. */
const soft = 40;

interface Box {
	left: number;
	top: number;
	right: number;
	bottom: number;
}

function grown(
	{ left, top, right, bottom }: Box,
	by: number,
	{ width, height }: { width: number; height: number },
): Box {
	return {
		left: Math.max(0, left - by),
		top: Math.max(0, top - by),
		right: Math.min(width, right + by),
		bottom: Math.min(height, bottom + by),
	};
}

function coveredPart(mask: OffscreenCanvas): Box | undefined {
	const { width, height } = mask;
	const context = mask.getContext("2d");
	if (!context) return undefined;
	const { data } = context.getImageData(0, 0, width, height);
	const box = { left: width, top: height, right: 0, bottom: 0 };
	for (let y = 0, at = 3; y < height; y++)
		for (let x = 0; x < width; x++, at += 4) {
			if (!data[at]) continue;
			box.left = Math.min(box.left, x);
			box.right = Math.max(box.right, x + 1);
			box.top = Math.min(box.top, y);
			box.bottom = y + 1;
		}
	return box.right ? box : undefined;
}
