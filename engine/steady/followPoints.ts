import type { Pyramid, Shades } from "./shades.ts";

/** Where something in one picture is in the next one: x, y, then x, y there. */
export type Followed = readonly [
	x: number,
	y: number,
	toX: number,
	toY: number,
];

/** The picture is divided so; of each part its clearest corner is followed. */
const columns = 14;
const rows = 9;
/** Pixels around a corner that are looked at to each side. */
const reach = 4;
const side = 2 * reach + 1;
const mostSteps = 8;
const smallestStep = 0.01;
/** Shades by which a place may differ from what was followed. */
const mostDifferenceLevels = 14;
/** Below this, a place is too smooth to be told from those beside it. */
const leastCorner = 60;

/** Finds the corners of one picture in the next. Those that are lost are left out. */
export function followPoints(from: Pyramid, to: Pyramid): Followed[] {
	const [shiftX, shiftY] = wholeShift(from, to);
	const found: Followed[] = [];
	for (const [x, y] of cornersOf(from[0] as Shades)) {
		let toX = x + shiftX;
		let toY = y + shiftY;
		let isFound = true;
		for (let level = 2; level >= 0 && isFound; level--) {
			const scale = 1 << level;
			const place = findPatch(
				from[level] as Shades,
				to[level] as Shades,
				(x + 0.5) / scale - 0.5,
				(y + 0.5) / scale - 0.5,
				(toX + 0.5) / scale - 0.5,
				(toY + 0.5) / scale - 0.5,
				level === 0,
			);
			isFound = place !== undefined;
			if (!place) break;
			toX = (place[0] + 0.5) * scale - 0.5;
			toY = (place[1] + 0.5) * scale - 0.5;
		}
		if (isFound) found.push([x, y, toX, toY]);
	}
	return found;
}

/** How far the smallest copy of the picture has to be moved to lie on the next one. */
function wholeShift(from: Pyramid, to: Pyramid): [x: number, y: number] {
	const a = from.at(-1) as Shades;
	const b = to.at(-1) as Shades;
	const mostX = Math.floor(a.width / 5);
	const mostY = Math.floor(a.height / 5);
	let best = Number.POSITIVE_INFINITY;
	let shift: [number, number] = [0, 0];
	for (let y = -mostY; y <= mostY; y++)
		for (let x = -mostX; x <= mostX; x++) {
			const difference = differenceAt(a, b, x, y);
			// Of equal places, the nearest.
			const cost = difference * (1 + 0.002 * Math.hypot(x, y));
			if (cost >= best) continue;
			best = cost;
			shift = [x, y];
		}
	const scale = 1 << (from.length - 1);
	return [shift[0] * scale, shift[1] * scale];
}

function differenceAt(a: Shades, b: Shades, x: number, y: number): number {
	const left = Math.max(0, -x);
	const right = Math.min(a.width, a.width - x);
	const top = Math.max(0, -y);
	const bottom = Math.min(a.height, a.height - y);
	let sum = 0;
	for (let row = top; row < bottom; row++) {
		let at = row * a.width + left;
		let there = (row + y) * a.width + left + x;
		for (let column = left; column < right; column++)
			sum += Math.abs(
				(a.values[at++] as number) - (b.values[there++] as number),
			);
	}
	return sum / ((right - left) * (bottom - top));
}

/** The clearest corner in each part of the picture. */
function cornersOf({ width, height, values }: Shades): [number, number][] {
	const margin = reach + 2;
	const corners: [number, number][] = [];
	const cellWidth = (width - 2 * margin) / columns;
	const cellHeight = (height - 2 * margin) / rows;
	for (let row = 0; row < rows; row++)
		for (let column = 0; column < columns; column++) {
			const left = Math.round(margin + column * cellWidth);
			const top = Math.round(margin + row * cellHeight);
			let best = leastCorner;
			let corner: [number, number] | undefined;
			for (let y = top + 1; y < top + cellHeight; y += 3)
				for (let x = left + 1; x < left + cellWidth; x += 3) {
					const clearness = cornerness(values, width, y * width + x);
					if (clearness <= best) continue;
					best = clearness;
					corner = [x, y];
				}
			if (corner) corners.push(corner);
		}
	return corners;
}

/** How much the shades change in the direction in which they change least. */
function cornerness(values: Float32Array, width: number, at: number): number {
	let xx = 0;
	let xy = 0;
	let yy = 0;
	for (let row = -2; row <= 2; row += 2)
		for (let column = -2; column <= 2; column += 2) {
			const here = at + row * width + column;
			const dx = (values[here + 1] as number) - (values[here - 1] as number);
			const dy =
				(values[here + width] as number) - (values[here - width] as number);
			xx += dx * dx;
			xy += dx * dy;
			yy += dy * dy;
		}
	return (xx + yy - Math.hypot(xx - yy, 2 * xy)) / 2;
}

const patch = new Float32Array(side * side);
const slopeX = new Float32Array(side * side);
const slopeY = new Float32Array(side * side);

/** Where the surroundings of a point are in another picture, near a first guess. */
function findPatch(
	from: Shades,
	to: Shades,
	x: number,
	y: number,
	guessX: number,
	guessY: number,
	isLast: boolean,
): [x: number, y: number] | undefined {
	if (!isInside(from, x, y)) return isLast ? undefined : [guessX, guessY];
	let xx = 0;
	let xy = 0;
	let yy = 0;
	readPatch(from, x, y, patch);
	for (let i = 0, row = -reach; row <= reach; row++)
		for (let column = -reach; column <= reach; column++, i++) {
			const dx =
				(shadeAt(from, x + column + 1, y + row) -
					shadeAt(from, x + column - 1, y + row)) /
				2;
			const dy =
				(shadeAt(from, x + column, y + row + 1) -
					shadeAt(from, x + column, y + row - 1)) /
				2;
			slopeX[i] = dx;
			slopeY[i] = dy;
			xx += dx * dx;
			xy += dx * dy;
			yy += dy * dy;
		}
	const determinant = xx * yy - xy * xy;
	if (determinant < 1) return isLast ? undefined : [guessX, guessY];

	let toX = guessX;
	let toY = guessY;
	let difference = 0;
	for (let step = 0; step < mostSteps; step++) {
		if (!isInside(to, toX, toY)) return isLast ? undefined : [guessX, guessY];
		let bx = 0;
		let by = 0;
		difference = 0;
		const left = Math.floor(toX);
		const top = Math.floor(toY);
		const fx = toX - left;
		const fy = toY - top;
		const a = (1 - fx) * (1 - fy);
		const b = fx * (1 - fy);
		const c = (1 - fx) * fy;
		const d = fx * fy;
		const { width, values } = to;
		for (let i = 0, row = -reach; row <= reach; row++) {
			let at = (top + row) * width + left - reach;
			for (let column = 0; column < side; column++, i++, at++) {
				const shade =
					a * (values[at] as number) +
					b * (values[at + 1] as number) +
					c * (values[at + width] as number) +
					d * (values[at + width + 1] as number);
				const missing = (patch[i] as number) - shade;
				bx += missing * (slopeX[i] as number);
				by += missing * (slopeY[i] as number);
				difference += Math.abs(missing);
			}
		}
		const stepX = (yy * bx - xy * by) / determinant;
		const stepY = (xx * by - xy * bx) / determinant;
		toX += stepX;
		toY += stepY;
		if (Math.abs(stepX) + Math.abs(stepY) < smallestStep) break;
	}
	if (isLast && difference / (side * side) > mostDifferenceLevels)
		return undefined;
	if (!isInside(to, toX, toY)) return isLast ? undefined : [guessX, guessY];
	return [toX, toY];
}

function readPatch(
	from: Shades,
	x: number,
	y: number,
	into: Float32Array,
): void {
	for (let i = 0, row = -reach; row <= reach; row++)
		for (let column = -reach; column <= reach; column++, i++)
			into[i] = shadeAt(from, x + column, y + row);
}

const isInside = ({ width, height }: Shades, x: number, y: number) =>
	x >= reach + 1 &&
	y >= reach + 1 &&
	x < width - reach - 2 &&
	y < height - reach - 2;

/** Between four pixels. */
function shadeAt({ width, values }: Shades, x: number, y: number): number {
	const left = Math.floor(x);
	const top = Math.floor(y);
	const fx = x - left;
	const fy = y - top;
	const at = top * width + left;
	const above =
		(values[at] as number) * (1 - fx) + (values[at + 1] as number) * fx;
	const below =
		(values[at + width] as number) * (1 - fx) +
		(values[at + width + 1] as number) * fx;
	return above * (1 - fy) + below * fy;
}
