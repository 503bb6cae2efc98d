import type { MaskPicture } from "../mask/maskPicture.ts";
import { readableCanvas } from "../media/readableCanvas.ts";
import type { Size } from "../render/placement.ts";
import { colorPlanes } from "./colorPlanes.ts";
import { lettersIn } from "./lettersIn.ts";
import { loadRuntime, type Models, type OnLoading } from "./models.ts";

/** A line of text: the corners of its box in their order, in fractions of the picture. */
export interface FoundText {
	corners: readonly Place[];
	/** What its letters cover, where they can be told from the ground. */
	letters?: Letters;
}

interface Place {
	x: number;
	y: number;
}

interface Letters {
	mask: MaskPicture;
	/** Puts the mask's pixels into their place, in fractions of the picture. */
	place: [a: number, b: number, c: number, d: number, e: number, f: number];
}

/** The picture's longer side as the model sees it: small signs need that much. */
const side = 1280;
/** How sure the model is of single pixels, and of a line on the whole. */
const leastSure = 0.3;
const leastSureOnTheWhole = 0.9;
const fewestPixels = 24;
/**
 * The model takes clouds and rocks for letters, too, but marks them without straight edges: a
 * line of text fills its box, or is so long that it may be bent.
 */
const leastFilled = 0.8;
const longLine = 12;
/** The model marks the inside of a line; its letters reach further by so much. */
const outside = 1.6;
/** Letters are told from the ground at this size, with so much around them. */
const mostLineHeight = 56;
const aroundLine = 0.2;

/** All lines of text in a picture, however they are turned. */
export async function findTexts(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<FoundText[]> {
	const [model] = await models.open(["onnxTexts"], onLoading);
	const { Tensor } = await loadRuntime();
	const scale = side / Math.max(picture.width, picture.height);
	const size = {
		width: Math.max(1, Math.round(picture.width * scale)),
		height: Math.max(1, Math.round(picture.height * scale)),
	};
	const planes = colorPlanes(picture, size, side);
	const { inputNames, outputNames } = model;
	const answers = await model.run({
		[inputNames[0] as string]: new Tensor("float32", planes, [
			...[1, 3, side, side],
		]),
	});
	const shares = answers[outputNames[0] as string]?.data as Float32Array;
	return linesOf(shares, size).map((line) => ({
		...line,
		letters: lettersOf(picture, line.corners),
	}));
}

/** Looks at a line as if it lay level. */
function lettersOf(
	picture: ImageBitmap,
	[from, to, , below]: readonly Place[],
): Letters | undefined {
	if (!from || !to || !below) return undefined;
	const { width, height } = picture;
	const way = (to: Place) =>
		Math.hypot((to.x - from.x) * width, (to.y - from.y) * height);
	const scale = Math.min(1, mostLineHeight / way(below));
	const lineHeight = Math.max(1, Math.round(way(below) * scale));
	const length = Math.max(1, Math.round(way(to) * scale));
	const around = Math.ceil(lineHeight * aroundLine);
	const along = [(to.x - from.x) / length, (to.y - from.y) / length] as const;
	const aside = [
		(below.x - from.x) / lineHeight,
		(below.y - from.y) / lineHeight,
	] as const;
	const place: Letters["place"] = [
		...along,
		...aside,
		from.x - around * (along[0] + aside[0]),
		from.y - around * (along[1] + aside[1]),
	];
	const size = {
		width: length + 2 * around,
		height: lineHeight + 2 * around,
	};
	const { context } = readableCanvas(size);
	context.imageSmoothingQuality = "high";
	context.setTransform(new DOMMatrix(place).inverse());
	context.drawImage(picture, 0, 0, 1, 1);
	const { data } = context.getImageData(0, 0, size.width, size.height);
	const alpha = lettersIn({ ...size, data }, around);
	return alpha && { mask: { ...size, alpha }, place };
}

function linesOf(shares: Float32Array, size: Size): FoundText[] {
	const isSeen = new Uint8Array(shares.length);
	const lines: FoundText[] = [];
	for (let start = 0; start < shares.length; start++) {
		if (isSeen[start] || (shares[start] as number) < leastSure) continue;
		const pixels = [start];
		isSeen[start] = 1;
		let sum = 0;
		// Grows while it is walked through.
		for (const at of pixels) {
			sum += shares[at] as number;
			for (const next of [at - 1, at + 1, at - side, at + side]) {
				// The last of a row and the first of the next are no neighbours.
				const isAside = next === at - 1 || next === at + 1;
				if (isAside && Math.floor(next / side) !== Math.floor(at / side))
					continue;
				if (isSeen[next] || !((shares[next] as number) >= leastSure)) continue;
				isSeen[next] = 1;
				pixels.push(next);
			}
		}
		if (pixels.length < fewestPixels) continue;
		if (sum / pixels.length < leastSureOnTheWhole) continue;
		const corners = boxAround(pixels, size);
		if (corners) lines.push({ corners });
	}
	return lines;
}

/** The box around pixels that lies along them; nothing when they are no line of text. */
function boxAround(pixels: readonly number[], { width, height }: Size) {
	const places = pixels.map((at) => {
		const y = Math.floor(at / side);
		return { x: at - y * side, y };
	});
	const mean = (of: (place: { x: number; y: number }) => number) =>
		places.reduce((sum, place) => sum + of(place), 0) / places.length;
	const middle = { x: mean(({ x }) => x), y: mean(({ y }) => y) };
	const across = mean(({ x }) => (x - middle.x) ** 2);
	const down = mean(({ y }) => (y - middle.y) ** 2);
	const both = mean(({ x, y }) => (x - middle.x) * (y - middle.y));
	// What is about as wide as high has no direction.
	const isLine = Math.hypot(across - down, 2 * both) > (across + down) / 2;
	const angle = isLine ? Math.atan2(2 * both, across - down) / 2 : 0;
	const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
	let [left, right, top, bottom] = [0, 0, 0, 0];
	for (const place of places) {
		const [x, y] = [place.x - middle.x, place.y - middle.y];
		const along = x * cos + y * sin;
		const aside = y * cos - x * sin;
		left = Math.min(left, along);
		right = Math.max(right, along);
		top = Math.min(top, aside);
		bottom = Math.max(bottom, aside);
	}
	const [length, thickness] = [right - left + 1, bottom - top + 1];
	const filled = pixels.length / (length * thickness);
	if (filled < leastFilled && length < longLine * thickness) return undefined;
	const more = (length * thickness * outside) / (2 * (length + thickness));
	return [
		{ along: left - more, aside: top - more },
		{ along: right + more, aside: top - more },
		{ along: right + more, aside: bottom + more },
		{ along: left - more, aside: bottom + more },
	].map(({ along, aside }) => ({
		x: (middle.x + 0.5 + along * cos - aside * sin) / width,
		y: (middle.y + 0.5 + along * sin + aside * cos) / height,
	}));
}
