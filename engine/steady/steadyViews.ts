import type { Matrix } from "../render/matrix.ts";
import { back, joined, type Move, noMove } from "./cameraMove.ts";

/** How the camera moved while a film was made. */
export interface CameraPath {
	/** Width by height of the pictures as shown. */
	aspect: number;
	/** When each picture begins, in seconds of its file. */
	times: readonly number[];
	/**
	 * How each picture lies on the one before it. Where nobody can tell, as between two
	 * scenes, the camera counts as still: the film then goes on without a jump of its own.
	 */
	moves: readonly Move[];
}

/** A camera's path, and from 0 to 100 how calmly the film shall move instead. */
export interface Steadying extends CameraPath {
	strength: number;
}

/** What each picture of a steady film shows of the picture as it was filmed. */
export interface SteadyViews {
	aspect: number;
	times: readonly number[];
	/** From the place in a shown picture to that in the filmed one, four numbers each. */
	views: Float32Array;
}

/** So much larger is what is shown at most: more of the film would be lost at its edges. */
const mostZoom = 1.35;
/** The zoom changes this slowly, in seconds. */
const zoomReach = 1.5;
/** So many pictures at most tell where the camera was on average. */
const mostPoints = 64;

/**
 * Lets the film move as its camera did on average of the pictures around each one, and
 * shows it so much larger that its edges are never seen.
 */
export function steadyViews({
	aspect,
	times,
	moves,
	strength,
}: Steadying): SteadyViews {
	// A hand trembles as fast before every camera, however many pictures it takes.
	const reach = Math.round((strength / 100) * 25 + 5) / 30;
	const around = windows(times, reach);
	let place = noMove;
	const places = moves.map((move) => {
		place = joined(place, move);
		return place;
	});
	const wanted = around.map((window, at) =>
		calmMove(places, times, at, window, reach),
	);
	// Where too much would be lost, the film follows its camera a little more.
	const shares = wanted.map((move) => shareWithin(move, aspect));
	const zoomWindows = windows(times, zoomReach);
	const calmShares = evened(shares, zoomWindows, Math.min);
	const calm = wanted.map((move, at) => partOf(move, calmShares[at] as number));
	const zooms = evened(
		calm.map((move) => zoomFor(move, aspect)),
		zoomWindows,
		Math.max,
	);
	const views = new Float32Array(4 * times.length);
	for (const [at, move] of calm.entries()) {
		const zoom = zooms[at] as number;
		const view = joined({ a: 1 / zoom, b: 0, x: 0, y: 0 }, back(move));
		views.set([view.a, view.b, view.x, view.y], 4 * at);
	}
	return { aspect, times, views };
}

/** The first picture, and the one after the last. */
type Window = readonly [from: number, to: number];

/** The pictures that are no further from each one than some seconds. */
function windows(times: readonly number[], reach: number): Window[] {
	// Times are rounded: a picture at the very edge counts on both sides.
	const most = reach + 1e-4;
	let [from, to] = [0, 0];
	return times.map((time) => {
		while (time - (times[from] as number) > most) from++;
		while (to < times.length && (times[to] as number) - time <= most) to++;
		return [from, to];
	});
}

/**
 * From a picture to where it would lie, had the camera moved on as it did on average: a
 * line through the places it has in the pictures around it, so that a turn stays a turn.
 */
function calmMove(
	places: readonly Move[],
	times: readonly number[],
	at: number,
	[from, to]: Window,
	reach: number,
): Move {
	let [weights, sum, squares] = [0, 0, 0];
	const growth = { sum: 0, slope: 0 };
	const angle = { sum: 0, slope: 0 };
	const shiftX = { sum: 0, slope: 0 };
	const shiftY = { sum: 0, slope: 0 };
	const add = (picture: number, { a, b, x, y }: Move) => {
		const time = ((times[picture] as number) - (times[at] as number)) / reach;
		const weight = Math.exp(-2 * time ** 2);
		weights += weight;
		sum += weight * time;
		squares += weight * time * time;
		addTo(growth, weight, time, Math.log(a * a + b * b) / 2);
		addTo(angle, weight, time, Math.atan2(b, a));
		addTo(shiftX, weight, time, x);
		addTo(shiftY, weight, time, y);
	};
	// Fast cameras take more pictures than a line needs.
	const step = Math.ceil((to - from) / mostPoints);
	const backHere = back(places[at] as Move);
	for (
		let near = at - step * Math.floor((at - from) / step);
		near < to;
		near += step
	)
		add(near, joined(backHere, places[near] as Move));
	const determinant = weights * squares - sum * sum;
	if (determinant < 1e-9) return noMove;
	const here = (line: Line) =>
		(squares * line.sum - sum * line.slope) / determinant;
	return moveFrom(here(growth), here(angle), here(shiftX), here(shiftY));
}

interface Line {
	sum: number;
	slope: number;
}

function addTo(line: Line, weight: number, time: number, value: number): void {
	line.sum += weight * value;
	line.slope += weight * time * value;
}

function moveFrom(growth: number, angle: number, x: number, y: number): Move {
	const size = Math.exp(growth);
	return { a: size * Math.cos(angle), b: size * Math.sin(angle), x, y };
}

const partOf = ({ a, b, x, y }: Move, share: number): Move =>
	share === 1
		? { a, b, x, y }
		: moveFrom(
				share * Math.log(Math.hypot(a, b)),
				share * Math.atan2(b, a),
				share * x,
				share * y,
			);

/** How much larger a moved picture must be shown to fill its frame. */
function zoomFor(move: Move, aspect: number): number {
	const { a, b, x, y } = back(move);
	let shown = 1;
	// Each corner of the frame, seen from the centre, has to stay inside the picture.
	for (const cornerX of [-aspect / 2, aspect / 2])
		for (const cornerY of [-0.5, 0.5]) {
			const toX = a * cornerX - b * cornerY;
			const toY = b * cornerX + a * cornerY;
			shown = Math.min(
				shown,
				(aspect / 2 - Math.sign(toX) * x) / Math.abs(toX),
				(0.5 - Math.sign(toY) * y) / Math.abs(toY),
			);
		}
	return shown > 0 ? 1 / shown : Number.POSITIVE_INFINITY;
}

/** The part of a move that needs no more than the largest zoom. */
function shareWithin(move: Move, aspect: number): number {
	if (zoomFor(move, aspect) <= mostZoom) return 1;
	let [low, high] = [0, 1];
	for (let i = 0; i < 12; i++) {
		const middle = (low + high) / 2;
		if (zoomFor(partOf(move, middle), aspect) <= mostZoom) low = middle;
		else high = middle;
	}
	return low;
}

/** Changes slowly, and nowhere lies on the wrong side of the values. */
function evened(
	values: readonly number[],
	around: readonly Window[],
	extreme: (a: number, b: number) => number,
): number[] {
	const reached = slidingExtreme(values, around, extreme);
	const sums = [0];
	for (const value of reached) sums.push((sums.at(-1) as number) + value);
	return around.map(
		([from, to]) =>
			((sums[to] as number) - (sums[from] as number)) / (to - from),
	);
}

function slidingExtreme(
	values: readonly number[],
	around: readonly Window[],
	extreme: (a: number, b: number) => number,
): number[] {
	// Pictures that can still be the extreme of a window, the most extreme one first.
	const rest: number[] = [];
	let [first, seen] = [0, 0];
	return around.map(([from, to]) => {
		for (; seen < to; seen++) {
			const value = values[seen] as number;
			while (
				rest.length > first &&
				extreme(value, values[rest.at(-1) as number] as number) === value
			)
				rest.pop();
			rest.push(seen);
		}
		while ((rest[first] as number) < from) first++;
		return values[rest[first] as number] as number;
	});
}

/**
 * What part of the filmed picture, as fractions of it, the shown one has at a time: from
 * the one to the other. Between two pictures it is between theirs.
 */
export function viewAt(
	{ aspect, times, views }: SteadyViews,
	timeSec: number,
): Matrix {
	let [low, high] = [0, times.length - 1];
	while (low < high) {
		const middle = (low + high + 1) >> 1;
		if ((times[middle] as number) <= timeSec) low = middle;
		else high = middle - 1;
	}
	const start = times[low] as number;
	const end = times[low + 1] ?? start;
	const share =
		end > start
			? Math.min(1, Math.max(0, (timeSec - start) / (end - start)))
			: 0;
	const value = (i: number) => {
		const here = views[4 * low + i] as number;
		return here + ((views[4 * low + 4 + i] ?? here) - here) * share;
	};
	const [a, b, x, y] = [value(0), value(1), value(2), value(3)];
	// Fractions count from the top left corner, and each side by itself.
	return [
		...[a, b * aspect, 0],
		...[-b / aspect, a, 0],
		...[
			0.5 + x / aspect - (a - b / aspect) / 2,
			0.5 + y - (b * aspect + a) / 2,
			1,
		],
	];
}
