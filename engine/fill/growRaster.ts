import { fillBeyond, seenBeyondAxis } from "./fillBeyond.ts";
import { joinEdge } from "./joinEdge.ts";
import { keepAlike } from "./keepAlike.ts";
import { plainSide } from "./plainSide.ts";
import type { Raster } from "./raster.ts";
import { SlowLight } from "./slowLight.ts";
import { growSoftly } from "./softSide.ts";

/** How many pixels a picture gets on each side. */
export interface Margins {
	top: number;
	right: number;
	bottom: number;
	left: number;
}

/** Some of a picture's sides. */
export type Sides = Readonly<Record<keyof Margins, boolean>>;

/** What goes on beyond a side is what lies near it: so much of the picture, by the margin. */
const nearby = 2.2;
const leastNearby = 0.18;
/** Above and below it is this much, by the height; but only so much of it whatever it shows. */
const nearbyAbove = 0.4;
const surelyNearby = 0.3;

/**
 * Lets a picture go on beyond its sides. `whole` is the whole new picture, in which the old one
 * stands already; only what is new changes. `apart` is 2 for each pixel of the new picture that
 * there is only once, such as people: they are not copied.
 */
export function growRaster(
	whole: Raster,
	{ top, right, bottom, left }: Margins,
	apart?: Uint8Array,
): void {
	const { width, height } = whole;
	const across = width - left - right;
	const down = height - top - bottom;
	const beside = (margin: number) => {
		const near = Math.max(margin * nearby, across * leastNearby);
		return { margin, near: Math.min(across, Math.round(near)), isBeside: true };
	};
	const rows = { stepAlong: width, length: down };
	const first = top * width;
	const last = first + width - 1;
	growSide(whole, { ...beside(left), ...rows, from: first, step: 1 }, apart);
	growSide(whole, { ...beside(right), ...rows, from: last, step: -1 }, apart);
	const near = Math.ceil(down * nearbyAbove);
	const columns = { near, isBeside: false, stepAlong: 1, length: width };
	const end = (height - 1) * width;
	growSide(whole, { ...columns, margin: top, from: 0, step: width }, apart);
	growSide(
		whole,
		{ ...columns, margin: bottom, from: end, step: -width },
		apart,
	);
}

/** A side of the new picture. */
interface Side {
	/** So much is missing, and as much of what lies `near` it shows how it goes on. */
	margin: number;
	near: number;
	/** Left or right, not above or below. */
	isBeside: boolean;
	/** The first pixel, the step from there to the old picture, and that along the side. */
	from: number;
	step: number;
	stepAlong: number;
	length: number;
}

/** Fills one side. It is turned so that the missing part lies on the left (see `Beyond`). */
function growSide(
	{ data }: Raster,
	{ margin, near, isBeside, from, step, stepAlong, length }: Side,
	apart?: Uint8Array,
): void {
	if (!margin) return;
	const gap = margin + near;
	const pixels = new Uint32Array(data.buffer, data.byteOffset, data.length / 4);
	const piece = new Uint32Array(gap * length);
	const hole = new Uint8Array(piece.length);
	for (let row = 0, at = 0; row < length; row++)
		for (let x = 0; x < gap; x++, at++) {
			const place = from + row * stepAlong + x * step;
			piece[at] = pixels[place] as number;
			hole[at] = x < margin ? 1 : (apart?.[place] ?? 0);
		}
	const bytes = new Uint8ClampedArray(piece.buffer);
	const picture = { width: gap, height: length, data: bytes };
	fillSide(picture, hole, { margin, near, isBeside });
	for (let row = 0; row < length; row++)
		for (let x = 0; x < margin; x++)
			pixels[from + row * stepAlong + x * step] = piece[
				row * gap + x
			] as number;
}

/** Fills the first `margin` columns of a picture. */
function fillSide(
	picture: Raster,
	hole: Uint8Array,
	{ margin, near, isBeside }: Pick<Side, "margin" | "near" | "isBeside">,
): void {
	const color = plainSide(picture, margin);
	// Right under a sky there are mountains.
	if (!isBeside)
		keepAlike(picture, hole, margin, margin + Math.ceil(near * surelyNearby));
	if (!color && growSoftly(picture, hole, margin)) return;
	const light = new SlowLight(picture, hole, margin);
	light.take();
	if (color)
		for (let at = 0; at < hole.length; at++) {
			if (hole[at] === 1) picture.data.set([...color, 255], at * 4);
		}
	else if (isBeside) fillBeside(picture, hole, margin);
	else
		fillBeyond(picture, hole, {
			margin,
			gap: margin + near,
			mirrored: undefined,
		});
	joinEdge(picture, margin);
	light.giveOn();
}

/** Fills the first `margin` columns of a picture, also with pieces of its mirrored image. */
function fillBeside(
	{ width: gap, height, data }: Raster,
	hole: Uint8Array,
	margin: number,
): void {
	const near = gap - margin;
	const axis = gap + near + 1;
	const width = axis + Math.min(near, seenBeyondAxis(margin * height));
	const pixels = new Uint32Array(data.buffer);
	const both = new Uint32Array(width * height);
	const holes = new Uint8Array(both.length);
	for (let row = 0, at = 0; row < height; row++)
		for (let x = 0; x < width; x++, at++) {
			if (x === gap) {
				holes[at] = 2;
				continue;
			}
			const behind = x < axis ? axis - 1 - x : x - axis;
			const place = row * gap + (x < gap ? x : margin + behind);
			both[at] = pixels[place] as number;
			holes[at] = hole[place] as number;
		}
	const bytes = new Uint8ClampedArray(both.buffer);
	const mirrored = axis - margin;
	fillBeyond({ width, height, data: bytes }, holes, { margin, gap, mirrored });
	for (let row = 0; row < height; row++)
		pixels.set(both.subarray(row * width, row * width + margin), row * gap);
}
