import type { Size } from "../../render/placement.ts";
import { fillPlain } from "../ground/fillPlain.ts";
import { highestIn } from "../ground/highestIn.ts";
import { HoledPart, rimOf } from "../ground/holedPart.ts";
import { fillAgain, fillHole } from "../hole/fillHole.ts";
import type { Found } from "../hole/matches.ts";
import type { FaceBox } from "../people/bystanders.ts";
import type { Raster } from "../raster.ts";
import { BehindSmallLetters } from "./behindSmallLetters.ts";
import { blendIn } from "./blendIn.ts";

/** Between letters that are as high as this, in pixels or by the picture's longer side, much is still seen. */
const largeLetters = { pixels: 80, share: 1 / 16 };
/** So far around small ones the film shows what is behind them, by their height, or in pixels. */
const smallReach = { share: 0.9, leastPixels: 16 };
/** Edges are followed a little beyond. */
const besideReachPixels = 24;

/** Fills the places of a film's letters, again and again. */
export class BehindLetters {
	readonly part: HoledPart;
	readonly #small: BehindSmallLetters | undefined;
	#found: Found | undefined;
	/** The first picture, as it was filled. */
	#first?: Uint8ClampedArray;

	private constructor(part: HoledPart, areSmall: boolean) {
		this.part = part;
		this.#small = areSmall ? new BehindSmallLetters() : undefined;
	}

	/** Nothing when the mask covers nothing. */
	static under(
		picture: Size,
		mask: OffscreenCanvas,
	): BehindLetters | undefined {
		const longest = Math.max(picture.width, picture.height);
		const height = highestIn(mask, picture) + rimOf(picture, true);
		const { pixels, share } = largeLetters;
		const areSmall = height < Math.max(pixels, longest * share);
		// What lies farther away than next to a small line is something else.
		const reach = areSmall
			? {
					pixels: Math.max(
						smallReach.leastPixels,
						Math.round(height * smallReach.share),
					),
					besidePixels: besideReachPixels,
				}
			: undefined;
		const part = HoledPart.under(picture, mask, { areLetters: true, reach });
		return part && new BehindLetters(part, areSmall);
	}

	/** Another scene has begun. */
	forgetScene(): void {
		this.#found = undefined;
		this.#small?.forget();
	}

	/** What fits there; `draw` puts the picture into its place. */
	fill(
		draw: (context: OffscreenCanvasRenderingContext2D) => void,
		faces: readonly FaceBox[],
	): OffscreenCanvas {
		const around = this.part.read(draw);
		if (this.#small) this.#small.fill(around, this.#missingWith(faces));
		else this.#fillLarge(around);
		return this.part.filling(around);
	}

	/** Nobody wants to see a mouth twice. */
	#missingWith(faces: readonly FaceBox[]): Uint8Array {
		const { missing, part, size, picture } = this.part;
		const hole = missing.slice();
		for (const face of faces) {
			const from = Math.max(0, Math.floor(face.x * picture.width) - part.left);
			const to = (face.x + face.width) * picture.width - part.left;
			const first = Math.floor(face.y * picture.height) - part.top;
			const last = (face.y + face.height) * picture.height - part.top;
			for (let y = Math.max(0, first); y < Math.min(size.height, last); y++)
				for (let x = from; x < Math.min(size.width, to); x++)
					hole[y * size.width + x] ||= 2;
		}
		return hole;
	}

	/** Each letter has its own ground, which may be plain in one picture and not in the next. */
	#fillLarge(around: Raster): void {
		const { missing } = this.part;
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
}
