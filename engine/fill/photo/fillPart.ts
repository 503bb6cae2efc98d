import {
	drawMask,
	type MaskPicture,
	readMask,
} from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { fillGround } from "../ground/fillGround.ts";
import { fillPlain } from "../ground/fillPlain.ts";
import { highestIn } from "../ground/highestIn.ts";
import { HoledPart } from "../ground/holedPart.ts";
import { keepWallWhole } from "../ground/keepWallWhole.ts";
import { fillHole } from "../hole/fillHole.ts";
import {
	areLettersSeen,
	isFromAfar,
	isHoleSeen,
	isSmallHoleSeen,
	isTorn,
} from "../judge/isHoleSeen.ts";
import { judgedSide } from "../judge/poorHole.ts";
import { pixelsOf, reduced } from "../judge/reduced.ts";
import { liesOn, type People } from "../people/bystanders.ts";
import { hidesFace, takesFeatures } from "../people/hidesFace.ts";
import type { Raster } from "../raster.ts";
import { clingingTo } from "./clinging.ts";
import { enclosedBy } from "./enclosed.ts";
import { isBand } from "./isBand.ts";
import { type Piece, piecesApart } from "./piecesApart.ts";
import { softShadowOf } from "./softShadow.ts";

/** A line of text that lies on people by more than this hides what they wear. */
const mostWornShare = 0.3;

/** A picture that lies over a part of a photo, in the photo's pixels. */
interface PartPicture {
	picture: OffscreenCanvas;
	left: number;
	top: number;
	/** People would see that something is missing there. */
	isPoor: boolean;
}

/**
 * What fits into the place that a mask covers; nothing when it covers nothing. Where the photo's
 * subject is known, the shadow of what goes is covered, too.
 */
export function fillPart(
	photo: ImageBitmap,
	mask: OffscreenCanvas,
	people?: People,
	areLetters = false,
): PartPicture | undefined {
	if (areLetters && isBand(mask)) return fillBand(photo, mask, people);
	const subject = people?.subject;
	const whole = subject ? withClinging(photo, mask, subject) : mask;
	const pieces = areLetters
		? [{ mask: whole, people }]
		: piecesApart(whole, people);
	const fillings: PartPicture[] = [];
	for (const [at, piece] of pieces.entries()) {
		const alsoGoing = pieces.slice(at + 1).map(({ mask }) => mask);
		const options = { people: piece.people, areLetters, alsoGoing };
		const part = HoledPart.under(photo, piece.mask, options);
		if (part)
			fillings.push(fillPiece(photo, part, piece, fillings, areLetters));
	}
	const filled = fillings.length > 1 ? joined(fillings) : fillings[0];
	const isSpoilt = !areLetters && people && takesFeatures(mask, people);
	return filled && isSpoilt ? { ...filled, isPoor: true } : filled;
}

/** Behind a line of text goes on what lies right above and below it, also where that is somebody. */
function fillBand(
	photo: ImageBitmap,
	mask: OffscreenCanvas,
	people?: People,
): PartPicture | undefined {
	const reach = { pixels: highestIn(mask, photo), besidePixels: 0 };
	const part = HoledPart.under(photo, mask, { reach });
	if (!part) return undefined;
	const filled = fillPiece(photo, part, { mask, people: undefined }, [], false);
	const isPoor =
		filled.isPoor || hidesFace(mask, people) || hidesClothes(mask, people);
	return { ...filled, isPoor };
}

/** Whether so much of somebody's clothes is gone that a collar or a picture on them may be missing. */
function hidesClothes(mask: OffscreenCanvas, people?: People): boolean {
	if (!people?.bodies) return false;
	const { alpha } = readMask(mask, people.bodies);
	let [all, worn] = [0, 0];
	for (const [at, share] of alpha.entries()) {
		all += share;
		worn += (share * (people.bodies.alpha[at] as number)) / 255;
	}
	return worn > mostWornShare * all;
}

/** `before` are those parts that were filled already. */
function fillPiece(
	photo: ImageBitmap,
	part: HoledPart,
	{ mask, people }: Piece,
	before: readonly PartPicture[],
	areLetters: boolean,
): PartPicture {
	const around = part.read((context) => {
		context.drawImage(photo, 0, 0);
		for (const { picture, left, top } of before)
			context.drawImage(picture, left, top);
	});
	let isPlain = false;
	if (areLetters) fillBehindLetters(around, part.missing);
	else {
		({ isPlain } = fillGround(around, part));
		if (!isPlain) keepWallWhole(around, part.missing);
	}
	const picture = part.filling(around, { isSharp: isPlain });
	const { left, top } = part.hole;
	const isPoor = areLetters
		? hidesFace(mask, people) ||
			areLettersSeen(photo, { picture, left, top }) ||
			isTorn(photo, { picture, left, top }, people)
		: people?.hidesVehicle ||
			(!isPlain &&
				(isHoleSeen(photo, { picture, left, top }, people) ||
					isSmallHoleSeen(photo, { picture, left, top }) ||
					isFromAfar(photo, { picture, left, top })));
	return { picture, left, top, isPoor };
}

function joined(parts: readonly PartPicture[]): PartPicture {
	const left = Math.min(...parts.map((part) => part.left));
	const top = Math.min(...parts.map((part) => part.top));
	const { canvas, context } = readableCanvas({
		width:
			Math.max(...parts.map((part) => part.left + part.picture.width)) - left,
		height:
			Math.max(...parts.map((part) => part.top + part.picture.height)) - top,
	});
	for (const part of parts)
		context.drawImage(part.picture, part.left - left, part.top - top);
	const isPoor = parts.some(({ isPoor }) => isPoor);
	return { picture: canvas, left, top, isPoor };
}

/** Letters lie on whatever there is: each has its own ground. */
function fillBehindLetters(around: Raster, missing: Uint8Array): void {
	const hole = missing.slice();
	fillPlain(around, hole);
	if (hole.includes(1)) fillHole(around, hole, true);
}

function withClinging(
	photo: ImageBitmap,
	mask: OffscreenCanvas,
	subject: MaskPicture,
): OffscreenCanvas {
	const pixels = pixelsOf(reduced(photo, judgedSide));
	const others = readMask(drawMask(subject), pixels);
	// What lies on a plate or a book has that for its ground, and not what lies beside others.
	const isOnThing = liesOn(readMask(mask, pixels), others, 0.9);
	if (isOnThing) others.alpha = others.alpha.map((share) => 255 - share);
	const { canvas, context } = readableCanvas(mask);
	context.drawImage(mask, 0, 0);
	const covered = () => readMask(canvas, pixels);
	const add = (found: MaskPicture) =>
		context.drawImage(drawMask(found), 0, 0, mask.width, mask.height);
	add(clingingTo(pixels, covered(), others, isOnThing));
	add(softShadowOf(pixels, covered(), others));
	add(enclosedBy(covered()));
	return canvas;
}
