import { boxBlur } from "../mask/boxBlur.ts";
import { drawMask, type MaskPicture, readMask } from "../mask/maskPicture.ts";
import { readableCanvas } from "../media/readableCanvas.ts";
import type { Size } from "../render/placement.ts";
import { BehindLetters } from "./behindLetters.ts";
import { blendIn } from "./blendIn.ts";
import { type FaceBox, findBystanders, type People } from "./bystanders.ts";
import { fillAgain, fillHole } from "./fillHole.ts";
import { fillPlain } from "./fillPlain.ts";
import { keepToOwnGround } from "./ownGround.ts";
import { passersBefore } from "./passersBefore.ts";
import type { Found } from "./patches.ts";
import { plainGround } from "./plainGround.ts";
import type { Raster } from "./raster.ts";
import { Surroundings } from "./surroundings.ts";

/** A mask's edge belongs to what it covers, and so does a little more around it. */
const rimShare = 1 / 160;
/** What is known to be letters takes less with it. */
const letterRimShare = 1 / 600;
/** So much around a hole shows what belongs into it, by the longer side of the hole. */
const aroundShare = 0.8;
/** Of large photos less, which is enough at their size and leaves room in a phone's memory. */
const mostPixels = 8_000_000;
const leastAroundShare = 0.3;
/** What a blurred mask covers less than this keeps what it shows. */
const faintest = 3;
/** On a plain ground nothing has to flow into its surroundings: what touched the thing stays whole. */
const sharpest = 95;
/** From there on it covers so much more before nothing shines through. */
const soft = 40;
/** How far each of two blurs reaches into the rim. */
const softness = 0.5;
/** What the mask covers only in part, such as hair, goes as a whole, and with it so much of the rim. */
const beside = 0.2;
const leastCovered = 8;

/** Between letters that are as high as this, in pixels or by the picture's longer side, much is still seen. */
const large = 80;
const largeShare = 1 / 16;
/** So far around small ones the film shows what is behind them, by their height, or in pixels. */
const reachShare = 0.9;
const leastReach = 16;
/** Edges are followed a little beyond. */
const besideReach = 24;

/** What goes from picture to picture of a film. */
export type Film = "thing" | "text";

interface Box {
	left: number;
	top: number;
	right: number;
	bottom: number;
}

/**
 * The part of a picture around a hole. Only this part is ever read, however large the picture
 * is. For films it is filled again and again, as calmly as its surroundings are.
 */
export class HoledPart {
	/** Where the filling lies, in the picture's pixels. */
	readonly hole: Box;
	/** It was filled with the one colour that lies all around it. */
	isPlain = false;
	readonly #part: Box;
	readonly #size: Size;
	/** How much of each pixel the mask covers. */
	readonly #covers: Uint8Array;
	/** The same without the rim. */
	readonly #closely: () => Uint8Array;
	/** Which are missing (see `fillHole`). */
	readonly #missing: Uint8Array;
	/** How much of each pixel belongs to those who touch the thing. */
	readonly #beside: Uint8Array | undefined;
	readonly #context: OffscreenCanvasRenderingContext2D;
	#found?: Found;
	#surroundings?: Surroundings;
	/** Of small letters in a film. */
	readonly #behindLetters?: BehindLetters;
	/** The first picture, as it was filled. */
	#first?: Uint8ClampedArray;

	private constructor(
		private readonly picture: Size,
		mask: OffscreenCanvas,
		covered: Box,
		people: People | undefined,
		private readonly film: Film | undefined,
		private readonly isLetters: boolean,
	) {
		const longest = Math.max(picture.width, picture.height);
		const share = isLetters ? letterRimShare : rimShare;
		const rim = Math.max(isLetters ? 2 : 4, Math.round(longest * share));
		this.hole = grown(covered, 2 * rim, picture);
		const { left, right, top, bottom } = this.hole;
		const longer = Math.max(right - left, bottom - top);
		const room = (Math.sqrt(mostPixels) - longer) / 2;
		const letterHeight = highestIn(mask, picture) + rim;
		const areSmall =
			film === "text" && letterHeight < Math.max(large, longest * largeShare);
		// What lies farther away than next to a small line is something else.
		const reach = Math.max(leastReach, Math.round(letterHeight * reachShare));
		const around = Math.max(
			Math.min(longer * aroundShare + 16, room),
			longer * leastAroundShare,
		);
		const seen = areSmall ? reach + besideReach : Math.round(around);
		this.#part = grown(this.hole, seen, picture);
		this.#size = sizeOf(this.#part);
		const { width, height } = this.#size;
		const { context } = readableCanvas(this.#size);
		this.#context = context;

		const read = (mask: OffscreenCanvas) => {
			context.drawImage(
				mask,
				-this.#part.left,
				-this.#part.top,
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
			share > leastCovered ? 255 : 0,
		);
		const blur = (covers: Float32Array, share: number) =>
			boxBlur(covers, width, height, Math.round(rim * share));
		const whole = blur(sharp, beside).map((cover) => (cover > 0.5 ? 255 : 0));
		this.#covers = Uint8Array.from(blur(blur(whole, softness), softness));
		const narrow = Uint8Array.from(whole);
		this.#closely = () =>
			Uint8Array.from(blur(Float32Array.from(narrow), beside));
		this.#missing = this.#covers.map((cover) => (cover > faintest ? 1 : 0));
		if (areSmall) {
			this.#behindLetters = new BehindLetters();
			const near = boxBlur(
				Float32Array.from(this.#missing),
				width,
				height,
				reach,
			);
			for (const [at, share] of near.entries())
				if (share < 1e-5) this.#missing[at] = 2;
		}
		if (people?.faces.length || people?.subject)
			this.#leaveOut(findBystanders(people, mask), picture);
	}

	/** Nothing is copied from there. */
	#leaveOut(others: MaskPicture, picture: Size): void {
		const { left, right, top, bottom } = this.#part;
		for (let y = top, at = 0; y < bottom; y++) {
			const row = Math.floor((y / picture.height) * others.height);
			for (let x = left; x < right; x++, at++) {
				const column = Math.floor((x / picture.width) * others.width);
				this.#missing[at] ||= others.alpha[
					row * others.width + column
				] as number;
			}
		}
	}

	/** Nothing when the mask covers nothing. */
	static under(
		picture: Size,
		mask: OffscreenCanvas,
		people?: People,
		film?: Film,
		isLetters = false,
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
		return new HoledPart(picture, mask, box, people, film, isLetters);
	}

	/** Another scene has begun. */
	forgetScene(): void {
		this.#found = undefined;
		this.#behindLetters?.forget();
	}

	/** Nobody wants to see a mouth twice. */
	#withFaces(missing: Uint8Array, faces: readonly FaceBox[]): Uint8Array {
		const hole = missing.slice();
		const { left, top } = this.#part;
		const { width, height } = this.#size;
		for (const face of faces) {
			const from = Math.max(0, Math.floor(face.x * this.picture.width) - left);
			const to = (face.x + face.width) * this.picture.width - left;
			const first = Math.floor(face.y * this.picture.height) - top;
			const last = (face.y + face.height) * this.picture.height - top;
			for (let y = Math.max(0, first); y < Math.min(height, last); y++)
				for (let x = from; x < Math.min(width, to); x++)
					hole[y * width + x] ||= 2;
		}
		return hole;
	}

	/** Each letter has its own ground, which may be plain in one picture and not in the next. */
	#fillText(around: Raster, faces: readonly FaceBox[]): void {
		const missing = this.#missing;
		if (this.#behindLetters) {
			const hole = this.#withFaces(missing, faces);
			this.#behindLetters.fill(around, hole);
			return;
		}
		const plain = { ...around, data: around.data.slice() };
		const rest = missing.slice();
		fillPlain(plain, rest, false);
		if (!this.#found && rest.includes(1)) {
			this.#found = fillHole(around, missing.slice(), true);
			this.#first = around.data.slice();
		} else if (this.#found && this.#first) {
			fillAgain(around, missing, this.#found);
			blendIn(around, this.#first, missing);
		}
		for (const [at, is] of missing.entries())
			if (is === 1 && !rest[at])
				around.data.set(plain.data.subarray(at * 4, at * 4 + 4), at * 4);
	}

	/**
	 * What fits into the hole, softly see-through at its edge. `draw` puts the picture into
	 * its place; where it leaves something out, there is still the one before.
	 */
	fill(
		draw: (context: OffscreenCanvasRenderingContext2D) => void,
		faces: readonly FaceBox[] = [],
	) {
		const context = this.#context;
		const { left, top } = this.#part;
		context.save();
		context.translate(-left, -top);
		draw(context);
		context.restore();
		const { width, height } = this.#size;
		const around = context.getImageData(0, 0, width, height);
		const missing = this.#missing;
		let [covers, least] = [this.#covers, faintest];
		const isText = this.film === "text";
		// Letters are thin: whoever passes behind them is seen between them.
		const isNew = isText ? undefined : this.#surroundings?.clear(around);
		if (this.film) this.#surroundings ??= new Surroundings(around);
		const passers = isNew && passersBefore(isNew, missing, this.#size);
		if (isText) this.#fillText(around, faces);
		else if (this.#found) fillAgain(around, missing, this.#found);
		else {
			// Letters lie on whatever there is: each has its own ground.
			const ground =
				!this.isLetters &&
				plainGround(
					around,
					// Behind those who stand beside it there may be anything.
					missing.map((is, at) =>
						is && (this.#covers[at] as number) <= faintest ? 2 : is,
					),
				);
			if (ground) {
				paint(around, missing, ground);
				// Films also move a little: what touches a thing goes with it.
				if (!this.film) [covers, least] = [this.#closely(), sharpest];
				this.isPlain = true;
			} else {
				const rest = missing.slice();
				if (this.isLetters) fillPlain(around, rest);
				else keepToOwnGround(around, rest);
				if (rest.includes(1))
					this.#found = fillHole(around, rest, this.isLetters);
			}
		}
		// The edge of the hole is both: what was there before, and what is now.
		for (let at = 0; at < missing.length; at++) {
			const cover = covers[at] as number;
			const share =
				Math.min(1, Math.max(0, (cover - least) / soft)) *
				(1 - (passers?.[at] ?? 0)) *
				(1 - (this.#beside?.[at] ?? 0) / 255);
			around.data[at * 4 + 3] = (around.data[at * 4 + 3] as number) * share;
		}
		const filling = readableCanvas(sizeOf(this.hole));
		filling.context.putImageData(
			around,
			left - this.hole.left,
			top - this.hole.top,
		);
		return filling.canvas;
	}
}

function paint(
	{ data }: Raster,
	hole: Uint8Array,
	color: readonly number[],
): void {
	for (const [at, is] of hole.entries()) if (is === 1) data.set(color, at * 4);
}

/** How many pixels of a picture a mask covers below each other at most. */
function highestIn(mask: OffscreenCanvas, { height }: Size): number {
	const { alpha } = readMask(mask, mask);
	const runs = new Uint16Array(mask.width);
	let most = 0;
	for (const [at, is] of alpha.entries()) {
		const run = is ? (runs[at % mask.width] as number) + 1 : 0;
		runs[at % mask.width] = run;
		most = Math.max(most, run);
	}
	return (most * height) / mask.height;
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
