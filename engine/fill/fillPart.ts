import { drawMask, type MaskPicture, readMask } from "../mask/maskPicture.ts";
import { readableCanvas } from "../media/readableCanvas.ts";
import { sizeWithin } from "../render/placement.ts";
import { liesOn, type People } from "./bystanders.ts";
import { clingingTo } from "./clinging.ts";
import { enclosedBy } from "./enclosed.ts";
import { hidesFace } from "./hidesFace.ts";
import { HoledPart } from "./holedPart.ts";
import { isPoorHole, judgedSide } from "./poorHole.ts";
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
	const small = reduced(photo);
	const whole = subject ? withClinging(small, mask, subject) : mask;
	const part = HoledPart.under(photo, whole, people, undefined, isLetters);
	if (!part) return undefined;
	const picture = part.fill((context) => context.drawImage(photo, 0, 0));
	const { left, top } = part.hole;
	const scale = small.canvas.width / photo.width;
	// What is behind letters is still seen between them.
	const isPoor = isLetters
		? hidesFace(mask, people)
		: !part.isPlain && looksPoor(small, picture, { left, top }, scale);
	return { picture, left, top, isPoor };
}

type Canvas = ReturnType<typeof readableCanvas>;

/** The photo as it is looked at, which needs no more. */
function reduced(photo: ImageBitmap): Canvas {
	const size = sizeWithin(photo, judgedSide);
	const small = readableCanvas(size);
	small.context.drawImage(photo, 0, 0, size.width, size.height);
	return small;
}

const pixelsOf = ({ canvas: { width, height }, context }: Canvas) =>
	context.getImageData(0, 0, width, height);

function withClinging(
	photo: Canvas,
	mask: OffscreenCanvas,
	subject: MaskPicture,
): OffscreenCanvas {
	const pixels = pixelsOf(photo);
	const others = readMask(drawMask(subject), photo.canvas);
	// What lies on a plate or a book has that for its ground, and not what lies beside others.
	const isOnThing = liesOn(readMask(mask, photo.canvas), others, 0.9);
	if (isOnThing) others.alpha = others.alpha.map((share) => 255 - share);
	const { canvas, context } = readableCanvas(mask);
	context.drawImage(mask, 0, 0);
	const covered = () => readMask(canvas, photo.canvas);
	const add = (found: MaskPicture) =>
		context.drawImage(drawMask(found), 0, 0, mask.width, mask.height);
	add(clingingTo(pixels, covered(), others, isOnThing));
	add(softShadowOf(pixels, covered(), others));
	add(enclosedBy(covered()));
	return canvas;
}

function looksPoor(
	photo: Canvas,
	filling: OffscreenCanvas,
	{ left, top }: { left: number; top: number },
	scale: number,
): boolean {
	const hole = readableCanvas(photo.canvas);
	for (const { context } of [photo, hole])
		context.drawImage(
			filling,
			left * scale,
			top * scale,
			filling.width * scale,
			filling.height * scale,
		);
	return isPoorHole(pixelsOf(photo), readMask(hole.canvas, hole.canvas));
}
