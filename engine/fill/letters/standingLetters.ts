import { boxBlur } from "../../mask/boxBlur.ts";
import { readMask } from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { type Size, sizeWithin } from "../../render/placement.ts";

/** Finer pictures tell no more about whether letters are there. */
const longestSide = 640;
/** A film's colours are never quite the same in two pictures. */
const sameColorLevels = 40;
/** What lies so far around a letter is its ground, in pixels. */
const aroundLetterPixels = 6;
/** Thin strokes are mixed with it but for those that differ from it by such a share of the most. */
const pureContrastShare = 0.7;
const leastGround = 0.01;
/** So many of the letters' pixels are as they were while the text is shown. */
const leastSameShare = 0.55;
/** Thin letters take on a little of what is below them: so fast they change. */
const gettingUsed = 0.1;

/** Letters that were put over a film: they stand still on the screen, whatever goes on below. */
export class StandingLetters {
	readonly #size: Size;
	readonly #pixels: readonly number[];
	readonly #look: Uint8ClampedArray;
	#latest: Float32Array;

	/** `mask` covers them in `picture`. */
	constructor(picture: ImageBitmap, mask: OffscreenCanvas) {
		this.#size = sizeWithin(picture, longestSide);
		const { width, height } = this.#size;
		const covers = Float32Array.from(
			readMask(mask, this.#size).alpha,
			(share) => Number(share > 127),
		);
		// At their edges letters are mixed with what is below them.
		const inner = boxBlur(covers, width, height, 1);
		const deep = [...inner.keys()].filter((at) => (inner[at] ?? 0) > 0.99);
		this.#look = this.#read(picture);
		const own = deep.length
			? deep
			: [...covers.keys()].filter((at) => covers[at]);
		this.#pixels = purestOf(own, this.#look, covers, this.#size);
		this.#latest = Float32Array.from(this.#look);
	}

	/** Whether they are shown; pictures come in their order. */
	areIn(picture: ImageBitmap): boolean {
		const now = this.#read(picture);
		const areAsBefore = this.#shareOf(this.#latest, now) > leastSameShare;
		if (!areAsBefore && this.#shareOf(this.#look, now) <= leastSameShare)
			return false;
		if (!areAsBefore) this.#latest = Float32Array.from(this.#look);
		for (const at of this.#pixels)
			for (let color = at * 4; color < at * 4 + 3; color++)
				(this.#latest[color] as number) +=
					gettingUsed *
					((now[color] as number) - (this.#latest[color] as number));
		return true;
	}

	#shareOf(look: ArrayLike<number>, now: Uint8ClampedArray): number {
		const same = this.#pixels.filter((at) => {
			let difference = 0;
			for (let color = at * 4; color < at * 4 + 3; color++)
				difference = Math.max(
					difference,
					Math.abs((now[color] as number) - (look[color] as number)),
				);
			return difference < sameColorLevels;
		});
		return same.length / this.#pixels.length;
	}

	#read(picture: ImageBitmap): Uint8ClampedArray {
		const { width, height } = this.#size;
		const { context } = readableCanvas(this.#size);
		context.drawImage(picture, 0, 0, width, height);
		return context.getImageData(0, 0, width, height).data;
	}
}

/** Those of a text's places that look least like what lies around its letters. */
function purestOf(
	places: readonly number[],
	look: Uint8ClampedArray,
	covers: Float32Array,
	{ width, height }: Size,
): readonly number[] {
	const groundOf = (valueAt: (at: number) => number) => {
		const values = covers.map((cover, at) => (cover ? 0 : valueAt(at)));
		return boxBlur(values, width, height, aroundLetterPixels);
	};
	const share = groundOf(() => 1);
	const ground = [0, 1, 2].map((part) =>
		groundOf((at) => look[at * 4 + part] as number),
	);
	/** Nothing is mixed with a ground that is far away. */
	const contrasts = places.map((at) =>
		(share[at] as number) < leastGround
			? Number.POSITIVE_INFINITY
			: Math.hypot(
					...ground.map(
						(values, part) =>
							(values[at] as number) / (share[at] as number) -
							(look[at * 4 + part] as number),
					),
				),
	);
	const most = contrasts.reduce(
		(one, other) =>
			other < Number.POSITIVE_INFINITY ? Math.max(one, other) : one,
		0,
	);
	return places.filter(
		(_, i) => (contrasts[i] as number) >= pureContrastShare * most,
	);
}
