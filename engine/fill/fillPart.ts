import { drawMask, type MaskPicture, readMask } from "../mask/maskPicture.ts";
import { readableCanvas } from "../media/readableCanvas.ts";
import { liesOn, type People } from "./bystanders.ts";
import { clingingTo } from "./clinging.ts";
import { enclosedBy } from "./enclosed.ts";
import { hidesFace } from "./hidesFace.ts";
import { HoledPart } from "./holedPart.ts";
import { isSeen } from "./isSeen.ts";
import { judgedSide } from "./poorHole.ts";
import { pixelsOf, reduced } from "./reduced.ts";
import { softShadowOf } from "./softShadow.ts";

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
	isLetters = false,
): PartPicture | undefined {
	const subject = people?.subject;
	const whole = subject ? withClinging(photo, mask, subject) : mask;
	const part = HoledPart.under(photo, whole, people, undefined, isLetters);
	if (!part) return undefined;
	const picture = part.fill((context) => context.drawImage(photo, 0, 0));
	const { left, top } = part.hole;
	// What is behind letters is still seen between them.
	const isPoor = isLetters
		? hidesFace(mask, people)
		: people?.hidesVehicle ||
			(!part.isPlain && isSeen(photo, { picture, left, top }, people));
	return { picture, left, top, isPoor };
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
