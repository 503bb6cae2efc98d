import { boxBlur } from "../../mask/boxBlur.ts";
import {
	drawMask,
	type MaskPicture,
	readMask,
} from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { type Size, sizeWithin } from "../../render/placement.ts";

/** People in a picture; places are fractions of its width and height. */
export interface People {
	/** Each from the forehead to the chin, from ear to ear. */
	faces: readonly FaceBox[];
	/** All that belongs to people, as far as it is known. */
	bodies?: MaskPicture;
	/** What the picture is about, people or not. */
	subject?: MaskPicture;
	/** Those that touch what goes, as exactly as they are known: nothing of them goes with it. */
	beside?: MaskPicture | undefined;
	/** Half a vehicle would be left behind what goes. */
	hidesVehicle?: boolean;
}

export interface FaceBox {
	x: number;
	y: number;
	width: number;
	height: number;
	/** Somebody's head is there or near, who shows no face. */
	isGuessed?: boolean;
}

/** So large are people looked at: the edge of a head needs no more. */
const longestSide = 512;
/** A head, with hair and ears, is so much wider and higher than its face … */
const [wider, higher] = [1.5, 1.7];
/** … and its middle lies so much of the face's height above the face's. */
const headRiseShare = 0.15;
/** Whose face is covered by this share is to go as a whole. */
const leastGone = 0.5;
/** A hole that lies in a head by this share is mended with what is around it there. */
const leastShareInHead = 0.6;
/** In a strip that is thinner than this, by a face's height, nobody could make out a second one. */
const thinShare = 0.35;
/** What lies on people by less than this share is nothing of theirs. */
const leastWorn = 0.3;
/** What has more than this share of the subject around it lies on it. */
const mostUnder = 0.5;
/** So far behind others the ground is filled, too, by the longer side of the picture. */
const behindOthersShare = 0.02;

/**
 * Where somebody stands beside a hole who must not be copied into it: nobody wants to see a
 * face twice. Behind somebody who goes there is no part of others, either, and behind a thing
 * nobody's clothes. 1 where the hole is
 * so near that the ground behind them is missing as well, 2 elsewhere.
 */
export function findBystanders(
	{ faces, bodies, subject }: People,
	mask: OffscreenCanvas,
): MaskPicture {
	const size = sizeWithin(mask, longestSide);
	const { canvas, context } = readableCanvas(size);
	const hole = readMask(mask, size);
	const { heads, isSomebodyGone } = headsBeside(faces, hole);
	for (const head of heads) context.fill(ellipseIn(head, size));
	// A crack goes on across people: what is right beside it belongs into it.
	const thickness = thicknessOf(hole);
	const isThin = faces.some(({ height }) => thickness < thinShare * height);
	if (bodies && (isSomebodyGone || (!isThin && liesBeside(hole, bodies))))
		context.drawImage(drawMask(bodies), 0, 0, size.width, size.height);
	const near = nearHole(hole);
	if (subject && !liesOn(hole, readMask(drawMask(subject), size)))
		context.drawImage(drawMask(subject), 0, 0, size.width, size.height);
	const { alpha } = readMask(canvas, size);
	for (const [at, share] of alpha.entries())
		alpha[at] = share < 32 ? 0 : (near[at] as number) > 0.01 ? 1 : 2;
	return { ...size, alpha };
}

/** The faces that are still seen once a hole is filled, if only in part. */
export function facesLeft(
	{ faces }: People,
	mask: OffscreenCanvas,
): readonly FaceBox[] {
	const hole = readMask(mask, sizeWithin(mask, longestSide));
	return faces.filter(
		(face) => !face.isGuessed && overlap(hole, face).ofBox <= leastGone,
	);
}

/** The heads of those who stay, where they are no ground for a hole. */
function headsBeside(faces: readonly FaceBox[], hole: MaskPicture) {
	const heads: FaceBox[] = [];
	const thickness = thicknessOf(hole);
	let isSomebodyGone = false;
	for (const face of faces) {
		const head = { ...face };
		head.width *= wider;
		head.height *= higher;
		head.x -= (head.width - face.width) / 2;
		head.y -= (head.height - face.height) / 2 + headRiseShare * face.height;
		if (overlap(hole, head).ofHole > leastShareInHead) continue;
		if (overlap(hole, face).ofBox > leastGone) isSomebodyGone = true;
		else if (thickness > thinShare * face.height) heads.push(head);
	}
	return { heads, isSomebodyGone };
}

/** Where a hole lies on the heads of those who stay: what is missing there was theirs. */
export function partOnHeads(
	{ faces, bodies }: People,
	mask: OffscreenCanvas,
): MaskPicture | undefined {
	const size = sizeWithin(mask, longestSide);
	const hole = readMask(mask, size);
	const { heads, isSomebodyGone } = headsBeside(faces, hole);
	if (!heads.length || isSomebodyGone) return undefined;
	const { canvas, context } = readableCanvas(size);
	for (const head of heads) context.fill(ellipseIn(head, size));
	if (bodies) {
		context.globalCompositeOperation = "source-in";
		context.drawImage(drawMask(bodies), 0, 0, size.width, size.height);
	}
	const { alpha } = readMask(canvas, size);
	const on = alpha.map((share, at) =>
		share > 127 && (hole.alpha[at] as number) > 127 ? 255 : 0,
	);
	return on.includes(255) ? { ...size, alpha: on } : undefined;
}

/** The side of the largest square that a mask covers, by its height. */
function thicknessOf({ width, height, alpha }: MaskPicture): number {
	/** Of those that end at each pixel. */
	const sides = new Uint16Array(alpha.length);
	let largest = 0;
	for (let at = width + 1; at < alpha.length; at++) {
		if ((alpha[at] as number) < 128) continue;
		const side =
			1 +
			Math.min(
				sides[at - 1] as number,
				sides[at - width] as number,
				sides[at - width - 1] as number,
			);
		sides[at] = side;
		largest = Math.max(largest, side);
	}
	return largest / height;
}

const nearHole = ({ width, height, alpha }: MaskPicture) =>
	boxBlur(
		Float32Array.from(alpha),
		width,
		height,
		Math.ceil(behindOthersShare * Math.max(width, height)),
	);

/** Whether what surrounds a hole belongs to the subject as well, such as a book under a leaf. */
export function liesOn(
	hole: MaskPicture,
	subject: MaskPicture,
	least = mostUnder,
): boolean {
	const near = nearHole(hole);
	let [all, shared] = [0, 0];
	for (const [at, share] of hole.alpha.entries()) {
		if (share || (near[at] as number) < 0.01) continue;
		all++;
		if ((subject.alpha[at] as number) > 127) shared++;
	}
	return shared > least * all;
}

function liesBeside(hole: MaskPicture, bodies: MaskPicture): boolean {
	const worn = readMask(drawMask(bodies), hole);
	let [all, shared] = [0, 0];
	for (const [at, share] of hole.alpha.entries()) {
		all += share;
		shared += (share * (worn.alpha[at] as number)) / 255;
	}
	return shared < leastWorn * all;
}

function ellipseIn({ x, y, width, height }: FaceBox, size: Size): Path2D {
	const ellipse = new Path2D();
	ellipse.ellipse(
		(x + width / 2) * size.width,
		(y + height / 2) * size.height,
		(width / 2) * size.width,
		(height / 2) * size.height,
		0,
		0,
		2 * Math.PI,
	);
	return ellipse;
}

/** What a hole and a box have in common, as a share of each. */
function overlap(
	{ width, height, alpha }: MaskPicture,
	box: FaceBox,
): { ofHole: number; ofBox: number } {
	const [left, right] = [box.x * width, (box.x + box.width) * width];
	const [top, bottom] = [box.y * height, (box.y + box.height) * height];
	let [all, shared] = [0, 0];
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			const share = (alpha[at] as number) / 255;
			all += share;
			if (x >= left && x < right && y >= top && y < bottom) shared += share;
		}
	return {
		ofHole: shared / (all || 1),
		ofBox: shared / ((right - left) * (bottom - top)),
	};
}
