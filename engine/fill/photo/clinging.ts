import { boxBlur } from "../../mask/boxBlur.ts";
import type { MaskPicture } from "../../mask/maskPicture.ts";
import type { Raster } from "../raster.ts";

/** The ground is known from between these distances to a thing, by the root of the thing's size. */
const ground = { nearest: 0.25, farthest: 2.2 };
/** Shadows reach farther from a thing than scraps of it do. */
const reach = { shadow: 1.6, scrap: 0.25 };
/** Only what lies about as high in a picture shows the same ground. */
const bandShare = 0.05;
/** Colours of the same ground differ by less than that … */
const sameGroundLevels = 26;
/** … and this share of it has them. */
const usualGroundShare = 0.04;
/** A shadow has the ground's colour with less than this share of its light … */
const shadedShare = 0.82;
const sameColor = 40;
/** … wherever that isn't shaded itself. */
const mostGround = 0.75;
/** What is larger than this share of a thing is no scrap of it. */
const largestScrap = 0.06;
/** What goes on beyond its reach by this share is something else that touches the thing. */
const mostOpen = 0.04;
const samples = 80;
/** A thing lies on a ground of which more than this share is alike above and below it. */
const goesOn = 0.9;
/** Between leaves or cars anything dark may be a shadow: only where most of the ground is alike it is one. */
const mostlyAlike = 0.6;
/** A shadow begins where a thing stands, which is so far down in it. */
const footShare = 0.8;

/**
 * What belongs to a thing and not to its own pixels: feet that were left out, and the shadow on
 * the ground. Both are below what stands there; what lies and is seen from above has its shadow
 * on any side. A shadow is no larger than its thing. Both touch the thing, end nearby, and look like nothing else beside it that lies as
 * high in the picture.
 */
export function clingingTo(
	picture: Raster,
	thing: MaskPicture,
	subject: MaskPicture,
	/** On something that is smaller than the ground, such as a plate. */
	liesOnThing = false,
): MaskPicture {
	const { width, height } = picture;
	const seen = thing.alpha.map((share) => (share > 20 ? 1 : 0));
	const edge = [...seen.keys()].filter((at) => seen[at]);
	const size = Math.sqrt(edge.length);
	const rowOf = (at: number) => Math.floor(at / width);
	const [top, bottom] = [rowOf(edge[0] ?? 0), rowOf(edge.at(-1) ?? 0)];
	const away = distancesTo(seen, width, height, ground.farthest * size);
	const besides = new Besides(picture, away, size, subject);
	const known: Look[] = [];
	const looks = (at: number) => {
		const isThing = (subject.alpha[at] as number) > 127;
		known[at] ??= isThing ? "scrap" : besides.looks(at);
		return known[at];
	};
	const lies = liesOnThing || besides.isSameGround(top, bottom);
	const found = new Uint8Array(width * height);
	// Of what the picture's edge cuts off, neither the feet nor where they stand is seen.
	if (!lies && bottom >= height - 2) return { width, height, alpha: found };
	const footRow = top + footShare * (bottom - top);
	const isShadow = (part: readonly number[]) =>
		part.length <= size ** 2 &&
		besides.isEven(rowOf(part[part.length >> 1] as number)) &&
		(lies ||
			part.some(
				(at) =>
					rowOf(at) >= footRow && (away[at] as number) <= reach.scrap * size,
			));
	const next = (at: number) =>
		beside(at, width, height).filter(
			(to) =>
				!seen[to] &&
				(rowOf(to) >= (top + bottom) / 2 || (lies && looks(to) === "shadow")),
		);
	// What was found may have more beside it: feet have a shadow.
	for (const from of edge)
		for (const first of next(from)) {
			const look = looks(first);
			if (look === "ground") continue;
			const part = [first];
			seen[first] = 1;
			let open = 0;
			for (const at of part) {
				if ((away[at] as number) >= reach[look] * size) open++;
				else
					for (const to of next(at)) {
						if (looks(to) !== look) continue;
						seen[to] = 1;
						part.push(to);
					}
			}
			if (open > mostOpen * part.length) continue;
			if (look === "scrap" && part.length > largestScrap * size ** 2) continue;
			if (look === "shadow" && !isShadow(part)) continue;
			for (const at of part) {
				found[at] = 255;
				edge.push(at);
			}
		}
	const grown = boxBlur(Float32Array.from(found), width, height, 1);
	const alpha = Uint8Array.from(grown, (share) => (share > 20 ? 255 : 0));
	return { width, height, alpha };
}

type Look = "ground" | "shadow" | "scrap";

/** Tells what places look like, by the ground beside the thing that lies as high. */
class Besides {
	readonly #colors: readonly Float32Array[];
	readonly #light: Float32Array;
	readonly #known: number[][] = [];

	readonly #width: number;
	/** All places about as high that show the ground. */
	readonly #groundNear: (y: number) => number[];

	constructor(
		{ width, height, data }: Raster,
		away: Float32Array,
		size: number,
		subject: MaskPicture,
	) {
		this.#width = width;
		const half = Math.max(2, Math.round(bandShare * height));
		this.#groundNear = (y) => {
			const all: number[] = [];
			const end = Math.min(height, y + half + 1) * width;
			for (let at = Math.max(0, y - half) * width; at < end; at++) {
				const far = (away[at] as number) / size;
				const isThing = (subject.alpha[at] as number) > 127;
				if (!isThing && far > ground.nearest && far < ground.farthest)
					all.push(at);
			}
			return all;
		};
		this.#colors = [0, 1, 2].map((part) =>
			boxBlur(
				Float32Array.from(away, (_, at) => data[at * 4 + part] as number),
				width,
				height,
				1,
			),
		);
		this.#light = Float32Array.from(away, (_, at) =>
			this.#colors.reduce((sum, part) => sum + (part[at] as number), 0),
		);
	}

	looks(at: number): Look {
		const others = this.#groundAt(Math.floor(at / this.#width));
		let lighter = 0;
		for (const other of others) {
			const share =
				(this.#light[at] as number) / (this.#light[other] as number);
			if (share < shadedShare && this.#isAlike(at, other, share, sameColor))
				lighter++;
		}
		if (lighter > mostGround * others.length) return "shadow";
		return this.#isAmong(at, others) ? "ground" : "scrap";
	}

	/** Whether the ground at one height goes on at another. */
	isSameGround(top: number, bottom: number): boolean {
		const [above, below] = [this.#groundAt(top), this.#groundAt(bottom)];
		const share = (of: readonly number[], others: readonly number[]) =>
			of.filter((at) => this.#isAmong(at, others)).length / of.length;
		return (
			[top, bottom].every((y) => this.isEven(y)) &&
			Math.min(share(above, below), share(below, above)) > goesOn
		);
	}

	/** Whether most of the ground at a height looks the same. */
	isEven(y: number): boolean {
		const all = this.#groundAt(y);
		const same = all.map(
			(at) =>
				all.filter((other) => this.#isAlike(at, other, 1, sameGroundLevels))
					.length,
		);
		const sum = same.reduce((sum, count) => sum + count, 0);
		return sum > mostlyAlike * all.length ** 2;
	}

	#isAmong(at: number, others: readonly number[]): boolean {
		const same = others.filter((other) =>
			this.#isAlike(at, other, 1, sameGroundLevels),
		);
		return same.length >= usualGroundShare * others.length;
	}

	/** Whether two places have the same colour, but for a share of the light. */
	#isAlike(at: number, other: number, share: number, most: number): boolean {
		return this.#colors.every(
			(part) =>
				Math.abs((part[at] as number) - share * (part[other] as number)) < most,
		);
	}

	/** Some places of the ground at a height. */
	#groundAt(y: number): readonly number[] {
		const known = this.#known[y];
		if (known) return known;
		const all = this.#groundNear(y);
		const step = Math.max(1, all.length / samples);
		const some = all.filter((_, index) => index % step < 1);
		this.#known[y] = some;
		return some;
	}
}

function beside(at: number, width: number, height: number): number[] {
	const x = at % width;
	const all: number[] = [];
	if (x > 0) all.push(at - 1);
	if (x < width - 1) all.push(at + 1);
	if (at >= width) all.push(at - width);
	if (at < width * (height - 1)) all.push(at + width);
	return all;
}

/** In steps from place to place, up to `most`. */
function distancesTo(
	thing: Uint8Array,
	width: number,
	height: number,
	most: number,
): Float32Array {
	const away = Float32Array.from(thing, (is) =>
		is ? 0 : Number.POSITIVE_INFINITY,
	);
	let edge = [...thing.keys()].filter((at) => thing[at]);
	for (let step = 1; edge.length && step <= most; step++) {
		const next: number[] = [];
		for (const at of edge)
			for (const to of beside(at, width, height)) {
				if ((away[to] as number) <= step) continue;
				away[to] = step;
				next.push(to);
			}
		edge = next;
	}
	return away;
}
