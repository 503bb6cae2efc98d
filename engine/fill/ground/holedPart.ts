import { boxBlur } from "../../mask/boxBlur.ts";
import { drawMask, type MaskPicture } from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Size } from "../../render/placement.ts";
import { findBystanders, type People } from "../people/bystanders.ts";

/** A mask's edge belongs to what it covers, and so does a little more around it, by the longer side. */
const thingRim = { share: 1 / 160, leastPixels: 4 };
/** What is known to be letters takes less with it. */
const letterRim = { share: 1 / 600, leastPixels: 2 };

/** So much around a hole shows what belongs into it, by the longer side of the hole. */
const around = {
	share: 0.8,
	/** Of large photos less, which is enough at their size and leaves room in a phone's memory. */
	leastShare: 0.3,
	mostPixels: 8_000_000,
};

/** How much of a pixel is covered, from 0 to 255. */
const cover = {
	/** What a blurred mask covers less than this keeps what it shows. */
	faintest: 3,
	/** On a plain ground nothing has to flow into its surroundings: what touched the thing stays whole. */
	sharpest: 95,
	/** From there on it covers so much more before nothing shines through. */
	soft: 40,
	/** What the mask covers only in part, such as hair, goes as a whole. */
	leastOfMask: 8,
};
/** How far each of two blurs reaches into the rim. */
const blurredRimShare = 0.5;
/** With what is covered in part, so much of the rim goes. */
const wholeRimShare = 0.2;

interface Box {
	left: number;
	top: number;
	right: number;
	bottom: number;
}

interface HoleOptions {
	people?: People | undefined;
	areLetters?: boolean;
	/** Cover what goes as well, and is still there: nothing is copied from it. */
	alsoGoing?: readonly OffscreenCanvas[];
	/** Only what lies so near to the hole may be copied, in pixels; so much more is looked at. */
	reach?: { pixels: number; besidePixels: number } | undefined;
}

interface Softness {
	/** Nothing has to flow into its surroundings. */
	isSharp?: boolean;
	/** How much of each pixel stays as it is, from 0 to 1. */
	stays?: Float32Array | undefined;
}

/** How much goes with a mask around it, in a picture's pixels. */
export function rimOf({ width, height }: Size, areLetters = false): number {
	const { share, leastPixels } = areLetters ? letterRim : thingRim;
	return Math.max(leastPixels, Math.round(Math.max(width, height) * share));
}

/**
 * The part of a picture around a hole. Only this part is ever read, however large the picture
 * is: whoever fills the hole reads it, fills what is missing, and lays the rest over the picture.
 */
export class HoledPart {
	/** Where the filling lies, in the picture's pixels. */
	readonly hole: Box;
	readonly part: Box;
	readonly size: Size;
	/** Which pixels are missing (see `fillHole`). */
	readonly missing: Uint8Array;
	/** How much of each pixel the mask covers. */
	readonly #covers: Uint8Array;
	/** The same without the rim. */
	readonly #closely: () => Uint8Array;
	/** How much of each pixel belongs to those who touch the thing. */
	readonly #beside: Uint8Array | undefined;
	readonly #context: OffscreenCanvasRenderingContext2D;

	private constructor(
		readonly picture: Size,
		mask: OffscreenCanvas,
		covered: Box,
		{ people, areLetters, alsoGoing = [], reach }: HoleOptions,
	) {
		const rim = rimOf(picture, areLetters);
		this.hole = grown(covered, 2 * rim, picture);
		const { left, right, top, bottom } = this.hole;
		const longer = Math.max(right - left, bottom - top);
		const room = (Math.sqrt(around.mostPixels) - longer) / 2;
		const usual = Math.max(
			Math.min(longer * around.share + 16, room),
			longer * around.leastShare,
		);
		const seen = reach ? reach.pixels + reach.besidePixels : Math.round(usual);
		this.part = grown(this.hole, seen, picture);
		this.size = sizeOf(this.part);
		const { width, height } = this.size;
		const { context } = readableCanvas(this.size);
		this.#context = context;

		const read = (mask: OffscreenCanvas) => {
			context.drawImage(
				mask,
				-this.part.left,
				-this.part.top,
				picture.width,
				picture.height,
			);
			const { data } = context.getImageData(0, 0, width, height);
			context.clearRect(0, 0, width, height);
			return Uint8Array.from(
				{ length: width * height },
				(_, at) => data[at * 4 + 3] as number,
			);
		};
		this.#beside = people?.beside && read(drawMask(people.beside));
		const sharp = Float32Array.from(read(mask), (share) =>
			share > cover.leastOfMask ? 255 : 0,
		);
		const blur = (covers: Float32Array, share: number) =>
			boxBlur(covers, width, height, Math.round(rim * share));
		const whole = blur(sharp, wholeRimShare).map((share) =>
			share > 0.5 ? 255 : 0,
		);
		this.#covers = Uint8Array.from(
			blur(blur(whole, blurredRimShare), blurredRimShare),
		);
		const narrow = Uint8Array.from(whole);
		this.#closely = () =>
			Uint8Array.from(blur(Float32Array.from(narrow), wholeRimShare));
		this.missing = this.#covers.map((share) =>
			share > cover.faintest ? 1 : 0,
		);
		if (reach) {
			const near = boxBlur(
				Float32Array.from(this.missing),
				width,
				height,
				reach.pixels,
			);
			for (const [at, share] of near.entries())
				if (share < 1e-5) this.missing[at] = 2;
		}
		for (const other of alsoGoing) {
			const covers = Float32Array.from(read(other), Number);
			for (const [at, share] of boxBlur(covers, width, height, rim).entries())
				if (share > 0.1) this.missing[at] ||= 2;
		}
		if (people?.faces.length || people?.subject)
			this.#leaveOut(findBystanders(people, mask));
	}

	/** Nothing when the mask covers nothing. */
	static under(
		picture: Size,
		mask: OffscreenCanvas,
		options: HoleOptions = {},
	): HoledPart | undefined {
		const covered = coveredPart(mask);
		if (!covered) return undefined;
		const across = picture.width / mask.width;
		const down = picture.height / mask.height;
		const box = {
			left: Math.floor(covered.left * across),
			top: Math.floor(covered.top * down),
			right: Math.ceil(covered.right * across),
			bottom: Math.ceil(covered.bottom * down),
		};
		return new HoledPart(picture, mask, box, options);
	}

	/** The same as `missing`, but behind those who stand beside the hole there may be anything. */
	get surelyMissing(): Uint8Array {
		return this.missing.map((is, at) =>
			is && (this.#covers[at] as number) <= cover.faintest ? 2 : is,
		);
	}

	/**
	 * The pixels around the hole and in it. `draw` puts the picture into its place; where it leaves
	 * something out, there is still the one before.
	 */
	read(draw: (context: OffscreenCanvasRenderingContext2D) => void): ImageData {
		const context = this.#context;
		context.save();
		context.translate(-this.part.left, -this.part.top);
		draw(context);
		context.restore();
		return context.getImageData(0, 0, this.size.width, this.size.height);
	}

	/** What was filled, softly see-through at the edge of the hole. */
	filling(
		filled: ImageData,
		{ isSharp, stays }: Softness = {},
	): OffscreenCanvas {
		const covers = isSharp ? this.#closely() : this.#covers;
		const least = isSharp ? cover.sharpest : cover.faintest;
		// The edge of the hole is both: what was there before, and what is now.
		for (let at = 0; at < covers.length; at++) {
			const share =
				Math.min(
					1,
					Math.max(0, ((covers[at] as number) - least) / cover.soft),
				) *
				(1 - (stays?.[at] ?? 0)) *
				(1 - (this.#beside?.[at] ?? 0) / 255);
			filled.data[at * 4 + 3] = (filled.data[at * 4 + 3] as number) * share;
		}
		const { canvas, context } = readableCanvas(sizeOf(this.hole));
		context.putImageData(
			filled,
			this.part.left - this.hole.left,
			this.part.top - this.hole.top,
		);
		return canvas;
	}

	/** Nothing is copied from there. */
	#leaveOut(others: MaskPicture): void {
		const { left, right, top, bottom } = this.part;
		for (let y = top, at = 0; y < bottom; y++) {
			const row = Math.floor((y / this.picture.height) * others.height);
			for (let x = left; x < right; x++, at++) {
				const column = Math.floor((x / this.picture.width) * others.width);
				this.missing[at] ||= others.alpha[
					row * others.width + column
				] as number;
			}
		}
	}
}

const sizeOf = ({ left, top, right, bottom }: Box): Size => ({
	width: right - left,
	height: bottom - top,
});

const grown = (
	{ left, top, right, bottom }: Box,
	by: number,
	{ width, height }: Size,
): Box => ({
	left: Math.max(0, left - by),
	top: Math.max(0, top - by),
	right: Math.min(width, right + by),
	bottom: Math.min(height, bottom + by),
});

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
