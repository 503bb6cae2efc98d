import { boxBlur } from "../../mask/boxBlur.ts";
import { fillHole } from "../hole/fillHole.ts";
import { halve, type Level, levelOf, type Raster } from "../raster.ts";
import { type EvenGround, evenGround, stillGround } from "./evenGround.ts";

/** A wall is told from other things at a size at which the hole has no more pixels than this. */
const mostMissing = 30_000;
/** So many directions are looked at around a hole. */
const directions = 72;
/** In each of them its ground is seen this far beyond the edge, by the root of the hole's size. */
const seenShare = 0.05;
const leastSeenPixels = 4;
/** A wall differs by less than this from one place to the next, from 0 to 255 … */
const calmLevels = 15;
/** … and its light changes over the hole by less. */
const lightLevels = 18;
/** Beyond the picture's edge nothing is seen: it lies on this share of all sides of the hole at least. */
const leastWallShare = 0.5;
/** What is seen on so few sides only is no other ground, but a spot. */
const spotSides = 2;
/** Behind something thin, whatever lies there goes on: the hole is so wide, by how far it reaches. */
const leastWidthShare = 0.4;
/** Within so many pixels, light changes more at an edge than on most of the wall, by so much. */
const edgeReach = 2;
const mostlyShare = 0.7;
const edgeLevels = 2;
/** Where more than this share of the filling has edges, something else has grown into it. */
const mostStrangeShare = 0.12;

/**
 * What lay on a wall, a table or the sky leaves nothing but that: where something else has grown
 * into the filled hole, such as a blind beside it, it is filled anew from the wall alone. `hole`
 * is 1 where pixels were missing.
 */
export function keepWallWhole(picture: Raster, hole: Uint8Array): void {
	let level = levelOf(picture, hole);
	let scale = 1;
	for (; level.missing.length > mostMissing; scale *= 2) level = halve(level);
	const wall = wallIntoWhichGrew(level);
	if (!wall) return;
	const rest = hole.slice();
	for (let at = 0; at < hole.length; at++) {
		const x = Math.floor((at % picture.width) / scale);
		const y = Math.floor(at / picture.width / scale);
		if (!hole[at] && !wall[y * level.width + x]) rest[at] = 2;
	}
	fillHole(picture, rest);
}

/** All that is seen of the wall around a hole, if something else has grown into that. */
function wallIntoWhichGrew(level: Level): Uint8Array | undefined {
	const { width, height, hole, missing } = level;
	const size = Math.sqrt(missing.length);
	if (size < leastWidthShare * extentOf(level)) return undefined;
	const reach = Math.max(leastSeenPixels, Math.round(seenShare * size));
	const isMissing = Float32Array.from(hole, (is) => Number(is === 1));
	const near = boxBlur(isMissing, width, height, reach);
	const around: number[] = [];
	for (const [at, is] of hole.entries())
		if (is !== 1 && (near[at] as number) > 1e-6) around.push(at);
	const ground = evenGround(
		level,
		around.filter((at) => !hole[at]),
	);
	if (!isWallAround(level, around, ground)) return undefined;
	const contrast = contrastOf(level);
	const usual = around.map((at) => contrast[at] as number);
	usual.sort((one, other) => one - other);
	const most =
		(usual[Math.floor(usual.length * mostlyShare)] ?? 0) + edgeLevels;
	const strange = missing.filter((at) => (contrast[at] as number) > most);
	if (strange.length < mostStrangeShare * missing.length) return undefined;
	const isEven = contrast.map((by, at) =>
		Number(!hole[at] && by <= most && ground.differenceAt(at) < stillGround),
	);
	return goingOnFrom(around, isEven, width);
}

/** How much the light changes around each pixel. */
function contrastOf({ width, height, data }: Raster): Float32Array {
	const light = new Float32Array(width * height).map(
		(_, at) =>
			((data[at * 4] as number) +
				2 * (data[at * 4 + 1] as number) +
				(data[at * 4 + 2] as number)) /
			4,
	);
	const means = boxBlur(light, width, height, edgeReach);
	const squares = light.map((value) => value ** 2);
	return boxBlur(squares, width, height, edgeReach).map((square, at) =>
		Math.sqrt(Math.max(0, square - (means[at] as number) ** 2)),
	);
}

/** All that hangs together with some places, where it is open. */
function goingOnFrom(
	places: readonly number[],
	isOpen: Float32Array,
	width: number,
): Uint8Array {
	const found = new Uint8Array(isOpen.length);
	const edge = places.filter((at) => isOpen[at]);
	for (const at of edge) found[at] = 1;
	for (const at of edge) {
		const x = at % width;
		for (const to of [
			x > 0 ? at - 1 : -1,
			x < width - 1 ? at + 1 : -1,
			at - width,
			at + width,
		]) {
			if (!isOpen[to] || found[to]) continue;
			found[to] = 1;
			edge.push(to);
		}
	}
	return found;
}

/** How far it is from one end of a hole to the other. */
function extentOf({ width, missing }: Level): number {
	const columns = missing.map((at) => at % width);
	const across = columns.reduce((most, x) => Math.max(most, x), 0);
	const left = columns.reduce((least, x) => Math.min(least, x), width);
	const [first = 0, last = 0] = [missing[0], missing.at(-1)];
	return Math.hypot(across - left, (last - first) / width);
}

/** Whether the same wall is seen on all sides of a hole, but for a scratch or a shadow on it. */
function isWallAround(
	level: Level,
	around: readonly number[],
	{ colorAt }: EvenGround,
): boolean {
	const { width, data, hole, missing } = level;
	const meanOf = (places: ArrayLike<number>, value: (at: number) => number) =>
		Array.from(places, value).reduce((sum, is) => sum + is, 0) / places.length;
	const middleX = meanOf(missing, (at) => at % width);
	const middleY = meanOf(missing, (at) => Math.floor(at / width));
	const sides: number[][] = Array.from({ length: directions }, () => []);
	for (const at of around) {
		const [x, y] = [(at % width) - middleX, Math.floor(at / width) - middleY];
		const turn = Math.atan2(y, x) / (2 * Math.PI) + 1;
		sides[Math.floor(turn * directions) % directions]?.push(at);
	}
	const isWall = (side: readonly number[]) => {
		const usual = colorAt(side[side.length >> 1] as number);
		return usual.every((value, part) => {
			const own = (at: number) => data[at * 4 + part] as number;
			const mean = meanOf(side, own);
			return (
				Math.abs(mean - value) < lightLevels &&
				meanOf(side, (at) => Math.abs(own(at) - mean)) < calmLevels
			);
		});
	};
	const seen = sides.filter(({ length }) => length);
	const walls = seen.filter(
		(side) => side.every((at) => !hole[at]) && isWall(side),
	).length;
	return (
		seen.length - walls <= spotSides && walls >= leastWallShare * directions
	);
}
