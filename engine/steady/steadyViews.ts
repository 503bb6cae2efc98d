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
/** The zoom changes this slowly, in pictures. */
const zoomReach = 45;

/**
 * Lets the film move as its camera did on average of the pictures around each one, and
 * shows it so much larger that its edges are never seen.
 */
export function steadyViews({ strength, ...path }: Steadying): SteadyViews {
	const { aspect, times } = path;
	const reach = Math.round((strength / 100) * 25 + 5);
	const wanted = times.map((_, at) => calmMove(path, at, reach));
	// Where too much would be lost, the film follows its camera a little more.
	const shares = wanted.map((move) => shareWithin(move, aspect));
	const calmShares = evened(shares, Math.min);
	const moves = wanted.map((move, at) =>
		partOf(move, calmShares[at] as number),
	);
	const zooms = evened(
		moves.map((move) => zoomFor(move, aspect)),
		Math.max,
	);
	const views = new Float32Array(4 * times.length);
	for (const [at, move] of moves.entries()) {
		const zoom = zooms[at] as number;
		const view = joined({ a: 1 / zoom, b: 0, x: 0, y: 0 }, back(move));
		views.set([view.a, view.b, view.x, view.y], 4 * at);
	}
	return { aspect, times, views };
}

/**
 * From a picture to where it would lie, had the camera moved on as it did on average: a
 * line through the places it has in the pictures around it, so that a turn stays a turn.
 */
function calmMove({ moves }: CameraPath, at: number, reach: number): Move {
	let [weights, times, squares] = [0, 0, 0];
	const growth = { sum: 0, slope: 0 };
	const angle = { sum: 0, slope: 0 };
	const shiftX = { sum: 0, slope: 0 };
	const shiftY = { sum: 0, slope: 0 };
	const add = (time: number, { a, b, x, y }: Move) => {
		const weight = Math.exp(-2 * (time / reach) ** 2);
		weights += weight;
		times += weight * time;
		squares += weight * time * time;
		addTo(growth, weight, time, Math.log(a * a + b * b) / 2);
		addTo(angle, weight, time, Math.atan2(b, a));
		addTo(shiftX, weight, time, x);
		addTo(shiftY, weight, time, y);
	};
	add(0, noMove);
	let place = noMove;
	const last = Math.min(at + reach, moves.length - 1);
	for (let next = at + 1; next <= last; next++) {
		place = joined(place, moves[next] as Move);
		add(next - at, place);
	}
	place = noMove;
	for (let from = at; from > Math.max(0, at - reach); from--) {
		place = joined(place, back(moves[from] as Move));
		add(from - 1 - at, place);
	}
	const determinant = weights * squares - times * times;
	if (determinant < 1e-9) return noMove;
	const here = ({ sum, slope }: Line) =>
		(squares * sum - times * slope) / determinant;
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
	extreme: (a: number, b: number) => number,
): number[] {
	const reached = slidingExtreme(values, extreme);
	const sums = [0];
	for (const value of reached) sums.push((sums.at(-1) as number) + value);
	return reached.map((_, at) => {
		const from = Math.max(0, at - zoomReach);
		const to = Math.min(reached.length, at + zoomReach + 1);
		return ((sums[to] as number) - (sums[from] as number)) / (to - from);
	});
}

function slidingExtreme(
	values: readonly number[],
	extreme: (a: number, b: number) => number,
): number[] {
	// Twice the width each time: a few passes instead of one look at every neighbour.
	let reached = [...values];
	for (let done = 0; done < zoomReach; ) {
		const step = Math.min(done || 1, zoomReach - done);
		const before = reached;
		reached = before.map((value, at) =>
			extreme(
				value,
				extreme(before[at - step] ?? value, before[at + step] ?? value),
			),
		);
		done += step;
	}
	return reached;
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
