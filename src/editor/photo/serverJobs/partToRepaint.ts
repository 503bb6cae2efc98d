import { readMask } from "../../../../engine/mask/maskPicture.ts";
import { type Size, sizeWithin } from "../../../../engine/render/placement.ts";
import type { RepaintedPart } from "../../../jobs/appJob.ts";
import { drawFile } from "../../expand/drawFile.ts";
import type { PhotoSession } from "../session/photoSession.ts";
import { drawSheet, sheetFor } from "./sheet.ts";

/** A mask that is stretched over the photo: opaque where something may change. */
export type CoveringMask = HTMLCanvasElement | OffscreenCanvas;

/** Models make no more pixels than this at a time. */
export const mostPixels = 1536 * 1024;
/** A model has to see what lies around a place to paint what belongs there. */
const surroundingsShare = 0.5;
/** Nothing smaller than this share of the photo tells what it shows. */
const leastPhotoShare = 0.3;

/**
 * The part of a photo in which something is to be painted anew, with what a model needs to see
 * around it: the smaller it is, the finer the result. Gives the pictures to send, too.
 */
export async function partToRepaint(
	{ history, size: { value: size } }: PhotoSession,
	mask?: CoveringMask,
): Promise<{ part: RepaintedPart; files: Record<string, File> }> {
	const area = mask ? areaAround(mask, size) : { x: 0, y: 0, ...size };
	const part = {
		left: area.x / size.width,
		top: area.y / size.height,
		width: area.width / size.width,
		height: area.height / size.height,
	};
	const { left: x, top: y, width, height } = part;
	const { picture } = await history.detail(
		{ x, y, width, height },
		mostPixels,
		size,
	);
	const drawn = { width: picture.width, height: picture.height };
	const isCutOut = mask !== undefined && isSeeThrough(picture);
	const files: Record<string, File> = { image: await photoFile(picture) };
	if (mask)
		files.mask = await drawFile("mask.png", drawn, (context) =>
			context.drawImage(
				mask,
				x * mask.width,
				y * mask.height,
				width * mask.width,
				height * mask.height,
				0,
				0,
				drawn.width,
				drawn.height,
			),
		);
	return { part: isCutOut ? { ...part, isCutOut } : part, files };
}

/** More pixels than this take too much of a phone's memory. */
const mostSeen = 4096 ** 2;

interface Area extends Size {
	x: number;
	y: number;
}

/** Something shines through it: it has no background any more. */
const isSeeThrough = (picture: ImageBitmap): boolean =>
	readMask(picture, sizeWithin(picture, 256)).alpha.some(
		(share) => share < 128,
	);

/** A picture as a file to be sent; it is used up. */
export async function photoFile(picture: ImageBitmap): Promise<File> {
	const { width, height } = picture;
	const file = await drawFile("image.jpeg", picture, (context) => {
		context.fillStyle = "#fff";
		context.fillRect(0, 0, width, height);
		context.drawImage(picture, 0, 0);
	});
	picture.close();
	return file;
}

/**
 * The same for several places, each of which a model sees up close: they stand beside each other
 * in one picture (see `sheetFor`).
 */
export async function placesToRepaint(
	{ history, size: { value: size } }: PhotoSession,
	masks: readonly CoveringMask[],
): Promise<{ part: RepaintedPart; files: Record<string, File> }> {
	const areas = masks.map((mask) => areaAround(mask, size));
	const x = Math.min(...areas.map((area) => area.x));
	const y = Math.min(...areas.map((area) => area.y));
	const width = Math.max(...areas.map((area) => area.x + area.width)) - x;
	const height = Math.max(...areas.map((area) => area.y + area.height)) - y;
	const share = (area: Area) => ({
		left: area.x / size.width,
		top: area.y / size.height,
		width: area.width / size.width,
		height: area.height / size.height,
	});
	const part = share({ x, y, width, height });
	const { picture } = await history.detail(
		{ ...part, x: part.left, y: part.top },
		mostSeen,
		size,
	);
	const isCutOut = isSeeThrough(picture);
	const { cells } = sheetFor(masks.length);
	const scale = picture.width / width;
	const files = {
		image: await drawSheet("image.jpeg", masks.length, (context, at, side) => {
			const area = areas[at] as Area;
			context.drawImage(
				picture,
				(area.x - x) * scale,
				(area.y - y) * scale,
				area.width * scale,
				area.height * scale,
				...([0, 0, side, side] as const),
			);
		}),
		mask: await drawSheet("mask.png", masks.length, (context, at, side) => {
			const mask = masks[at] as CoveringMask;
			const { left, top, width, height } = share(areas[at] as Area);
			context.drawImage(
				mask,
				left * mask.width,
				top * mask.height,
				width * mask.width,
				height * mask.height,
				...([0, 0, side, side] as const),
			);
		}),
	};
	picture.close();
	const places = areas.map((area, at) => ({ ...share(area), cell: cells[at] }));
	return { part: { ...part, places, ...(isCutOut && { isCutOut }) }, files };
}

/** Whole pixels, so that what comes back fits exactly. */
function areaAround(mask: CoveringMask, size: Size): Area {
	const looked = { width: 256, height: 256 };
	const { alpha } = readMask(mask, looked);
	const covered = (isAcross: boolean) => {
		let [first, last] = [looked.width, 0];
		for (const [at, value] of alpha.entries()) {
			if (!value) continue;
			const place = isAcross
				? at % looked.width
				: Math.floor(at / looked.width);
			first = Math.min(first, place);
			last = Math.max(last, place + 1);
		}
		return [first / looked.width, last / looked.width] as const;
	};
	const [left, right] = covered(true);
	const [top, bottom] = covered(false);
	const across = (right - left) * size.width;
	const down = (bottom - top) * size.height;
	const short = Math.min(size.width, size.height);
	// Near a square: models see those best.
	const side = Math.max(
		Math.max(across, down) * (1 + surroundingsShare),
		leastPhotoShare * short,
	);
	const [x, width] = within((left + right) / 2, side, size.width);
	const [y, height] = within((top + bottom) / 2, side, size.height);
	return { x, y, width, height };
}

/** Where a piece of a side begins, and how long it is. */
function within(middle: number, wanted: number, side: number) {
	const length = Math.min(side, Math.max(1, Math.round(wanted)));
	const start = Math.round(middle * side - length / 2);
	return [Math.min(side - length, Math.max(0, start)), length] as const;
}
