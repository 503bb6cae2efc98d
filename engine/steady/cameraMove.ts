import type { Followed } from "./followPoints.ts";

/**
 * A turn, a zoom and a shift of the whole picture: a point (x, y), counted from the
 * picture's centre in heights of it, goes to (a x - b y + x0, b x + a y + y0).
 */
export interface Move {
	a: number;
	b: number;
	x: number;
	y: number;
}

export const noMove: Move = { a: 1, b: 0, x: 0, y: 0 };

/** One move for two, the first one made first. */
export const joined = (first: Move, next: Move): Move => ({
	a: next.a * first.a - next.b * first.b,
	b: next.b * first.a + next.a * first.b,
	x: next.a * first.x - next.b * first.y + next.x,
	y: next.b * first.x + next.a * first.y + next.y,
});

export function back({ a, b, x, y }: Move): Move {
	const size = a * a + b * b;
	const turned = { a: a / size, b: -b / size };
	return {
		...turned,
		x: -(turned.a * x - turned.b * y),
		y: -(turned.b * x + turned.a * y),
	};
}

/** Points that lie this close to where a move puts them, in heights, were moved by it. */
const nearHeights = 0.003;
const tries = 80;
/** In one picture no hand moves a camera further than this; a transition between scenes does. */
const mostShift = 0.2;
const mostGrowth = 0.05;
/** With fewer it is another scene. */
const leastPoints = 8;
const leastAgreeingShare = 0.25;

/**
 * The move that most points have made, which is the camera's: what moves by itself goes
 * its own ways. None between two scenes.
 */
export function moveOf(
	points: readonly Followed[],
	width: number,
	height: number,
): Move | undefined {
	if (points.length < leastPoints) return undefined;
	const scaled = points.map(
		([x, y, toX, toY]): Followed => [
			(x + 0.5 - width / 2) / height,
			(y + 0.5 - height / 2) / height,
			(toX + 0.5 - width / 2) / height,
			(toY + 0.5 - height / 2) / height,
		],
	);
	let best: Followed[] = [];
	let seed = 1;
	const random = () => {
		seed = (seed * 48271) % 2147483647;
		return scaled[seed % scaled.length] as Followed;
	};
	for (let i = 0; i < tries; i++) {
		const pair = [random(), random()] as const;
		if (distance(pair[0], pair[1]) < 0.2) continue;
		const agreeing = agreeingWith(fittingMove(pair), scaled);
		if (agreeing.length > best.length) best = agreeing;
	}
	if (best.length < Math.max(leastPoints, leastAgreeingShare * scaled.length))
		return undefined;
	const move = fittingMove(best);
	const all = agreeingWith(move, scaled);
	const found = all.length >= best.length ? fittingMove(all) : move;
	const isByHand =
		Math.hypot(found.x, found.y) < mostShift &&
		Math.abs(Math.hypot(found.a, found.b) - 1) < mostGrowth;
	return isByHand ? found : undefined;
}

const distance = ([x, y]: Followed, [otherX, otherY]: Followed) =>
	Math.hypot(x - otherX, y - otherY);

const agreeingWith = (move: Move, points: readonly Followed[]) =>
	points.filter(([x, y, toX, toY]) => {
		const dx = move.a * x - move.b * y + move.x - toX;
		const dy = move.b * x + move.a * y + move.y - toY;
		return dx * dx + dy * dy < nearHeights * nearHeights;
	});

/** The move that brings points closest to where they went. */
function fittingMove(points: readonly Followed[]): Move {
	let [meanX, meanY, meanToX, meanToY] = [0, 0, 0, 0];
	for (const [x, y, toX, toY] of points) {
		meanX += x / points.length;
		meanY += y / points.length;
		meanToX += toX / points.length;
		meanToY += toY / points.length;
	}
	let [along, across, size] = [0, 0, 0];
	for (const point of points) {
		const x = point[0] - meanX;
		const y = point[1] - meanY;
		const toX = point[2] - meanToX;
		const toY = point[3] - meanToY;
		along += x * toX + y * toY;
		across += x * toY - y * toX;
		size += x * x + y * y;
	}
	const a = size ? along / size : 1;
	const b = size ? across / size : 0;
	return {
		a,
		b,
		x: meanToX - a * meanX + b * meanY,
		y: meanToY - b * meanX - a * meanY,
	};
}
