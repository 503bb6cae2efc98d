import { boxBlur } from "../mask/boxBlur.ts";
import type { MaskPicture } from "../mask/maskPicture.ts";
import type { Raster } from "./raster.ts";

/** The ground is known from between these distances to a thing, by the root of the thing's size. */
const ground = { nearest: 0.25, farthest: 2.2 };
/** Shadows reach farther from a thing than scraps of it do. */
const reach = { shadow: 1.6, scrap: 0.25 };
/** Only what lies about as high in a picture shows the same ground. */
const band = 0.05;
/** Colours of the same ground differ by less than that … */
const alike = 26;
/** … and this share of it has them. */
const usual = 0.04;
/** A shadow has the ground's colour with less than this share of its light … */
const shaded = 0.82;
const sameColor = 40;
/** … wherever that isn't shaded itself. */
const mostGround = 0.75;
/** What is larger than this share of a thing is no scrap of it. */
const largestScrap = 0.06;
/** What goes on beyond its reach by this share is something else that touches the thing. */
const mostOpen = 0.04;
const samples = 80;

/**
 * What belongs to a thing below it and not to its own pixels: feet that were left out, and the
 * shadow on the ground. Both touch the thing, end nearby, and look like nothing else beside it
 * that lies as high in the picture.
 */
export function clingingTo(
	picture: Raster,
	thing: MaskPicture,
	subject: MaskPicture,
): MaskPicture {
	const { width, height } = picture;
	const seen = thing.alpha.map((share) => (share > 20 ? 1 : 0));
	const edge = [...seen.keys()].filter((at) => seen[at]);
	const size = Math.sqrt(edge.length);
	const rowOf = (at: number) => Math.floor(at / width);
	const middle = (rowOf(edge[0] ?? 0) + rowOf(edge.at(-1) ?? 0)) / 2;
	const away = distancesTo(seen, width, height, ground.farthest * size);
	const looksBy = looksBeside(picture, away, size, subject);
	const looks = (at: number) =>
		(subject.alpha[at] as number) > 127 ? "scrap" : looksBy(at);
	const next = (at: number) =>
		beside(at, width, height).filter((to) => !seen[to] && rowOf(to) >= middle);
	const found = new Uint8Array(width * height);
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
			for (const at of part) {
				found[at] = 255;
				edge.push(at);
			}
		}
	const grown = boxBlur(Float32Array.from(found), width, height, 1);
	const alpha = Uint8Array.from(grown, (share) => (share > 20 ? 255 : 0));
	return { width, height, alpha };
}

/** Tells what a place looks like, by the ground beside the thing that lies as high. */
function looksBeside(
	{ width, height, data }: Raster,
	away: Float32Array,
	size: number,
	subject: MaskPicture,
): (at: number) => "ground" | "shadow" | "scrap" {
	const colors = [0, 1, 2].map((part) =>
		boxBlur(
			Float32Array.from(away, (_, at) => data[at * 4 + part] as number),
			width,
			height,
			1,
		),
	) as [Float32Array, Float32Array, Float32Array];
	const [red, green, blue] = colors;
	const light = red.map(
		(value, at) => value + (green[at] as number) + (blue[at] as number),
	);
	const half = Math.max(2, Math.round(band * height));
	const groundAt = (y: number) => {
		const all: number[] = [];
		const end = Math.min(height, y + half + 1) * width;
		for (let at = Math.max(0, y - half) * width; at < end; at++) {
			const far = (away[at] as number) / size;
			const isThing = (subject.alpha[at] as number) > 127;
			if (!isThing && far > ground.nearest && far < ground.farthest)
				all.push(at);
		}
		const step = Math.max(1, all.length / samples);
		return all.filter((_, index) => index % step < 1);
	};
	const known: number[][] = [];
	return (at) => {
		const y = Math.floor(at / width);
		known[y] ??= groundAt(y);
		const others = known[y];
		let [same, lighter] = [0, 0];
		for (const other of others) {
			const share = (light[at] as number) / (light[other] as number);
			const isShaded = colors.every(
				(part) =>
					Math.abs((part[at] as number) - share * (part[other] as number)) <
					sameColor,
			);
			if (share < shaded && isShaded) lighter++;
			const isSame = colors.every(
				(part) =>
					Math.abs((part[at] as number) - (part[other] as number)) < alike,
			);
			if (isSame) same++;
		}
		if (lighter > mostGround * others.length) return "shadow";
		return same < usual * others.length ? "scrap" : "ground";
	};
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
