import { Tensor } from "onnxruntime-web";
import type { Raster } from "../../../engine/fill/raster.ts";
import { faceParts } from "./faceParts.ts";
import { isCracked } from "./isCracked.ts";
import { openModel } from "./openModel.ts";
import { partsOf } from "./partsOf.ts";
import { specksOf } from "./specksOf.ts";
import { wideCracks } from "./wideCracks.ts";

/** The model halves a picture so often that it only takes multiples of this. */
const grid = 32;
/** Something small may be dust, by what the model says of its likeliest pixel, from 0 to 1. */
const maybeDust = 0.3;
/** What may be damage, by what it says of each pixel … */
const possibleDamage = 0.5;
/** … and what surely is, by the mean of all that hangs together. */
const sureDamage = 0.75;
/** Where less than this share of it is, the model takes whiskers, wires and lights for damage: only dust goes, unless there are cracks. */
const leastSure = 0.69;
/** On a print that is damaged for sure, this is enough … */
const likelyDamage = 0.7;
/** … and what hangs together with it goes on for as long as the model sees this. */
const tracedDamage = 0.2;
/** Pieces of a crack lie no further apart than this, by the print's longer side. */
const widestGapShare = 0.016;
/** … and than this by the face's height: in small faces, eyes and mouths lie as near to a crack. */
const gapInFace = 0.036;
/** Around dust on a face, within this share of its height, … */
const skinReachShare = 0.07;
/** … nearly all is skin, and differs by less than this, of 255; … */
const darkShare = 0.06;
const evenSkinLevels = 22;
/** … the dust is lighter by more. */
const leastDustLevels = 25;
/** Along its edges a print may be notched, and the scanner's lid is seen: that says nothing of the rest. */
const rimShare = 0.06;

/**
 * Finds what time has done to a print: scratches, cracks, dust, hairs and missing pieces, 1 for
 * each such pixel. It looks at a picture whose longer side has 1200 to 1600 pixels.
 */
export async function findDamage(
	picture: Raster,
	isFaded = false,
): Promise<Uint8Array> {
	const { width } = picture;
	const shares = await look(picture);
	const faceHeight = await faceParts(picture);
	const faceAt = (at: number) => faceHeight(at % width, Math.floor(at / width));
	/** A scratch across a face goes on beyond it. */
	const isWithinFace = (part: readonly number[]) =>
		part.every((at) => faceAt(at) > 0);
	const partsAbove = (least: number) =>
		partsOf(
			Uint8Array.from(shares, (share) => (share > least ? 1 : 0)),
			width,
		);
	const parts = partsAbove(possibleDamage).filter(
		(part) => !isWithinFace(part),
	);
	const partsLike = (least: number) =>
		parts.filter((part) => meanOf(shares, part) > least);
	const found = new Uint8Array(shares.length);
	const note = (part: readonly number[]) => {
		for (const at of part) found[at] = 1;
	};
	const isLikely = (part: readonly number[]) =>
		part.some((at) => (shares[at] as number) > maybeDust) &&
		(!isWithinFace(part) || isDustOnSkin(part, picture, faceAt));
	specksOf({ picture, isLikely, isFaded }).forEach(note);
	const [damage, all] = [partsLike(sureDamage), parts].map((some) =>
		sizeWithin(some, picture),
	) as [number, number];
	const cracks = await wideCracks(picture, look);
	cracks.filter((part) => !isWithinFace(part)).forEach(note);
	const isDamaged =
		cracks.length > 0 ||
		damage > leastSure * all ||
		isCracked(parts, shares, picture);
	if (!isDamaged) return found;
	partsLike(likelyDamage).forEach(note);
	const [ofFaces, others] = [true, false].map((is) =>
		partsAbove(tracedDamage).filter((part) => isWithinFace(part) === is),
	) as [number[][], number[][]];
	for (const part of others) if (part.some((at) => found[at])) note(part);
	goOn(found, ofFaces, picture, faceAt);
	return found;
}

/** Lets cracks that come from beyond a face go on across it, from piece to piece. */
function goOn(
	found: Uint8Array,
	pieces: readonly number[][],
	{ width, height }: Raster,
	faceAt: (at: number) => number,
): void {
	const isNear = (at: number) => {
		const farthest = widestGapShare * Math.max(width, height);
		const reach = Math.round(Math.min(farthest, gapInFace * faceAt(at)));
		const [x, y] = [at % width, Math.floor(at / width)];
		for (let row = Math.max(0, y - reach); row <= y + reach; row++)
			for (
				let to = row * width + x - reach;
				to <= row * width + x + reach;
				to++
			)
				if (found[to]) return true;
		return false;
	};
	let left = pieces;
	for (let count = -1; count !== left.length; ) {
		count = left.length;
		left = left.filter((piece) => {
			if (!piece.some(isNear)) return true;
			for (const at of piece) found[at] = 1;
			return false;
		});
	}
}

/**
 * Whether something that small is lighter than the skin around it: the lights in eyes have the
 * dark iris beside them, and those on lips and noses are soft.
 */
function isDustOnSkin(
	part: readonly number[],
	{ width, height, data }: Raster,
	faceAt: (at: number) => number,
): boolean {
	const [middle = 0] = part;
	const [x, y] = [middle % width, Math.floor(middle / width)];
	const reach = Math.round(skinReachShare * faceAt(middle));
	const lights: number[] = [];
	for (let row = Math.max(0, y - reach); row <= y + reach; row++)
		for (let column = Math.max(0, x - reach); column <= x + reach; column++)
			if (row < height && column < width)
				lights.push(data[(row * width + column) * 4 + 1] as number);
	lights.sort((one, other) => one - other);
	const lightest = Math.max(...part.map((at) => data[at * 4 + 1] as number));
	const darkest = lights[Math.floor(darkShare * lights.length)] as number;
	const skin = lights[lights.length >> 1] as number;
	return lightest - skin > leastDustLevels && skin - darkest < evenSkinLevels;
}

/** How many pixels of these parts lie away from the picture's edges. */
function sizeWithin(parts: readonly number[][], { width, height }: Raster) {
	const edge = rimShare * Math.max(width, height);
	const isWithin = (at: number) => {
		const [x, y] = [at % width, Math.floor(at / width)];
		return Math.min(x, y, width - 1 - x, height - 1 - y) >= edge;
	};
	return parts.reduce((sum, part) => sum + part.filter(isWithin).length, 0);
}

const meanOf = (values: Float32Array, part: readonly number[]) =>
	part.reduce((sum, at) => sum + (values[at] as number), 0) / part.length;

/** How likely each pixel is damaged. */
async function look({ width, height, data }: Raster): Promise<Float32Array> {
	const [across, down] = [width, height].map(
		(side) => Math.ceil(side / grid) * grid,
	) as [number, number];
	const count = across * down;
	const planes = new Float32Array(count * 3);
	for (let y = 0, to = 0; y < down; y++)
		for (let x = 0; x < across; x++, to++) {
			const from = Math.min(y, height - 1) * width + Math.min(x, width - 1);
			for (let color = 0; color < 3; color++)
				planes[color * count + to] = (data[from * 4 + color] as number) / 255;
		}
	const model = await openModel("onnxDamage");
	const { damage } = await model.run({
		picture: new Tensor("float32", planes, [1, 3, down, across]),
	});
	const seen = damage?.data as Float32Array;
	const shares = new Float32Array(width * height);
	for (let y = 0; y < height; y++)
		shares.set(seen.subarray(y * across, y * across + width), y * width);
	return shares;
}
