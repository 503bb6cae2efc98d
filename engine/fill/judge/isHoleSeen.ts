import { drawMask, readMask } from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Size } from "../../render/placement.ts";
import type { People } from "../people/bystanders.ts";
import {
	isPoorHole,
	judgedSide,
	livelyDetail,
	signsOfHole,
} from "./poorHole.ts";
import { pixelsOf, reduced } from "./reduced.ts";
import { runsTogether } from "./runsTogether.ts";
import { edgesSide, hasTornEdges } from "./tornEdges.ts";

/** People see where letters were when that differs by more from all that lies as high in the picture. */
const strangeLetters = 5;
/** On lively ground people see a smear where letters were: it has less than this share of the detail beside it. */
const leastLively = 6;
const leastDetail = 0.65;
/** The same of something small, also up close: with so many times its size around it. */
const strangeSmallHole = 10.2;
const nearHoles = 2;
/** Beside a hole lies what is nearer than this share of its size. */
const besideHoles = 0.4;
/** What was copied from afar is so far from all that lies there, and so many times as far as from the rest. */
const strangeBeside = 14;
const timesAsStrange = 2.2;

/** What lies over a part of a photo, in the photo's pixels. */
interface Filling {
	picture: OffscreenCanvas;
	left: number;
	top: number;
}

/** Whether people would see that something is missing where a photo was filled. */
export function isHoleSeen(
	photo: CanvasImageSource & Size,
	filling: Filling,
	people?: People,
): boolean {
	const { filled, hole } = laid(photo, filling, judgedSide);
	// Where much goes on around a hole, nothing runs into each other.
	const isSmear =
		signsOfHole(filled, hole).detail > livelyDetail &&
		runsTogether(filled, hole);
	return isSmear || isPoorHole(filled, hole) || isTorn(photo, filling, people);
}

/** Whether people who look closely see that something small is missing: it is like nothing near or far. */
export function isSmallHoleSeen(
	photo: CanvasImageSource & Size,
	filling: Filling,
): boolean {
	const { width, height } = filling.picture;
	const near = partAround(photo, filling, nearHoles * Math.max(width, height));
	return (
		strangenessOf(photo, filling) > strangeSmallHole &&
		strangenessOf(near.photo, near.filling) > strangeSmallHole
	);
}

/** Whether a hole shows what lies elsewhere in the photo and nowhere beside it, like a wall's stones in water. */
export function isFromAfar(
	photo: CanvasImageSource & Size,
	filling: Filling,
): boolean {
	const { width, height } = filling.picture;
	const reach = Math.round(besideHoles * Math.sqrt(width * height));
	const near = partAround(photo, filling, reach);
	const beside = strangenessOf(near.photo, near.filling);
	return (
		beside > strangeBeside &&
		beside > timesAsStrange * strangenessOf(photo, filling)
	);
}

/** How far what was filled is from anything in the photo. */
function strangenessOf(
	photo: CanvasImageSource & Size,
	filling: Filling,
): number {
	const { filled, hole } = laid(photo, filling, judgedSide);
	return signsOfHole(filled, hole).strange;
}

/** The part of a photo that reaches so many pixels beyond a filling. */
function partAround(
	photo: CanvasImageSource & Size,
	{ picture, left, top }: Filling,
	reach: number,
) {
	const [x, y] = [Math.max(0, left - reach), Math.max(0, top - reach)];
	const { canvas, context } = readableCanvas({
		width: Math.min(photo.width, left + picture.width + reach) - x,
		height: Math.min(photo.height, top + picture.height + reach) - y,
	});
	context.drawImage(photo, -x, -y);
	return {
		photo: canvas,
		filling: { picture, left: left - x, top: top - y },
	};
}

/** Letters leave holes so thin that only what looks like nothing beside them is seen. */
export function isSmearOfLetters(
	photo: CanvasImageSource & Size,
	filling: Filling,
): boolean {
	const { filled, hole } = laid(photo, filling, judgedSide);
	return signsOfHole(filled, hole).strange > strangeLetters;
}

/** Whether people see where letters were in a photo: as a smear, or as something that is like nothing near. */
export function areLettersSeen(
	photo: CanvasImageSource & Size,
	filling: Filling,
): boolean {
	const { filled, hole } = laid(photo, filling, judgedSide);
	const { detail, kept } = signsOfHole(filled, hole);
	const isSmeared = detail >= leastLively && kept < leastDetail;
	return isSmeared || isSmallHoleSeen(photo, filling);
}

/** Whether edges break off where it was filled. */
export function isTorn(
	photo: CanvasImageSource & Size,
	filling: Filling,
	people?: People,
	most?: number,
): boolean {
	const { before, filled, hole } = laid(photo, filling, edgesSide);
	const others = [people?.subject, people?.bodies].flatMap((mask) =>
		mask ? [readMask(drawMask(mask), hole)] : [],
	);
	return hasTornEdges(before, filled, hole, others, most);
}

/** The photo with a filling and without, and where that covers it. */
function laid(
	photo: CanvasImageSource & Size,
	{ picture, left, top }: Filling,
	longest: number,
) {
	const small = reduced(photo, longest);
	const before = pixelsOf(small);
	const hole = readableCanvas(small.canvas);
	const scale = small.canvas.width / photo.width;
	for (const { context } of [small, hole])
		context.drawImage(
			picture,
			left * scale,
			top * scale,
			picture.width * scale,
			picture.height * scale,
		);
	const filled = pixelsOf(small);
	return { before, filled, hole: readMask(hole.canvas, hole.canvas) };
}
