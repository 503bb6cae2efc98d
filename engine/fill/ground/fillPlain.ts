import type { Raster } from "../raster.ts";
import { type EvenGround, evenGround, stillGround } from "./evenGround.ts";

/** So far around letters their ground is looked at: frames and edges of signs are near, too. */
const rings = 2;
/** So much of what lies there is the ground, and so much is something else. */
const leastGroundShare = 0.4;
const mostOthers = 0.25;
/** The ground is also seen between the letters, by so much of what goes. */
const leastBetween = 0.25;
/** Edges of letters are mixed with it: their own colour differs by so much of the most. */
const ownColor = 0.7;
/** What is no mix of two colours is farther from them than they are from each other, by so much … */
const noMix = 1.25;
/** … and letters of one colour leave less of that. */
const mostStrange = 0.1;
/** So many of its pixels tell how light falls on it, and so many of what goes what that is. */
const mostTold = 120;
const mostLookedAt = 5000;

/**
 * Fills those parts of a hole that lie on a plain ground, such as letters on a sign, with its own
 * colour and grain: a copy of anything else would be seen. They are holes no longer. Letters that
 * lie over a film have no frame.
 */
export function fillPlain(
	picture: Raster,
	hole: Uint8Array,
	hasFrames = true,
): void {
	const isSeen = hole.map((is) => Number(is !== 1));
	for (let start = 0; start < hole.length; start++) {
		if (isSeen[start]) continue;
		const part = partFrom(start, isSeen, picture);
		const around = placesAround(part, hole, picture);
		if (!around.length) continue;
		const ground = evenGround(picture, around);
		const isGround = (at: number) => ground.differenceAt(at) < stillGround;
		const plain = around.filter(isGround);
		if (plain.length < leastGroundShare * around.length) continue;
		const some = someOf(part, mostLookedAt);
		if (some.filter(isGround).length < leastBetween * some.length) continue;
		const isLetter = lettersOn(ground, some, picture);
		// A frame often has the colour of the letters in it, and is no other ground.
		const others = around.filter(
			(at) => !isGround(at) && !(hasFrames && isLetter(at)),
		);
		if (others.length > mostOthers * around.length) continue;
		paint(picture, part, plain, ground);
		for (const at of part) hole[at] = 0;
	}
}

/** Tells by its colour whether something is like the letters in a part of the hole. */
function lettersOn(
	{ differenceAt }: EvenGround,
	part: readonly number[],
	picture: Raster,
): (at: number) => boolean {
	const most = part.reduce((most, at) => Math.max(most, differenceAt(at)), 0);
	const letters = part.filter((at) => differenceAt(at) > ownColor * most);
	const { differenceAt: fromLetters } = evenGround(picture, letters);
	const strange = part.filter(
		(at) =>
			differenceAt(at) > stillGround &&
			fromLetters(at) > stillGround &&
			differenceAt(at) + fromLetters(at) > noMix * most,
	);
	// Then it is another ground that differs most, and the letters lie on both.
	if (strange.length > mostStrange * part.length) return () => false;
	return (at) => fromLetters(at) < stillGround;
}

/** At most so many places, from everywhere among them. */
function someOf(places: readonly number[], most: number): readonly number[] {
	const step = Math.ceil(places.length / most);
	return places.filter((_, index) => index % step === 0);
}

function* besides(at: number, { width, height }: Raster) {
	const x = at % width;
	if (x > 0) yield at - 1;
	if (x < width - 1) yield at + 1;
	if (at >= width) yield at - width;
	if (at < width * (height - 1)) yield at + width;
}

function partFrom(start: number, isSeen: Uint8Array, picture: Raster) {
	const part = [start];
	isSeen[start] = 1;
	// Grows while it is walked through.
	for (const at of part)
		for (const next of besides(at, picture)) {
			if (isSeen[next]) continue;
			isSeen[next] = 1;
			part.push(next);
		}
	return part;
}

/** What is known around a part of the hole. */
function placesAround(
	part: number[],
	hole: Uint8Array,
	picture: Raster,
): number[] {
	const isSeen = new Set<number>();
	const ringAround = (edge: readonly number[]) => {
		const ring: number[] = [];
		for (const at of edge)
			for (const next of besides(at, picture)) {
				if (hole[next] || isSeen.has(next)) continue;
				isSeen.add(next);
				ring.push(next);
			}
		return ring;
	};
	const around: number[] = [];
	let edge = part;
	for (let ring = 0; ring < rings; ring++) {
		edge = ringAround(edge);
		around.push(...edge);
	}
	return around;
}

function paint(
	{ width, data }: Raster,
	part: readonly number[],
	plain: readonly number[],
	{ colorAt }: EvenGround,
): void {
	const told = someOf(plain, mostTold).map((at) => ({
		x: at % width,
		y: Math.floor(at / width),
		more: colorAt(at).map(
			(value, channel) => (data[at * 4 + channel] as number) - value,
		),
	}));
	for (const [index, at] of part.entries()) {
		const [x, y] = [at % width, Math.floor(at / width)];
		let [all, red, green, blue] = [0, 0, 0, 0];
		for (const { x: toX, y: toY, more } of told) {
			const near = 1 / ((toX - x) ** 2 + (toY - y) ** 2 + 4) ** 2;
			all += near;
			red += near * (more[0] as number);
			green += near * (more[1] as number);
			blue += near * (more[2] as number);
		}
		const light = [red / all, green / all, blue / all];
		// Without grain, the letters' shapes would still be seen.
		const like = plain[(index * 7919) % plain.length] as number;
		const grain = grainAt(like, data);
		for (const [channel, value] of colorAt(at).entries())
			data[at * 4 + channel] = value + (light[channel] as number) + grain;
	}
}

/** How much lighter a pixel is than the two beside it. */
function grainAt(at: number, data: Raster["data"]): number {
	const green = (at: number) => data[at * 4 + 1] ?? 0;
	const more = green(at) - (green(at - 1) + green(at + 1)) / 2;
	return Math.abs(more) < 8 ? more * 0.7 : 0;
}
