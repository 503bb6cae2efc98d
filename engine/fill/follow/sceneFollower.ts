import { readableCanvas } from "../../media/readableCanvas.ts";
import { sizeWithin } from "../../render/placement.ts";
import { joined, type Move, moveOf, noMove } from "../../steady/cameraMove.ts";
import { followPoints } from "../../steady/followPoints.ts";
import {
	type Pyramid,
	pyramidOf,
	type Shades,
	shadesOf,
} from "../../steady/shades.ts";

/** Finer pictures tell nothing more about the camera. */
const longestSide = 360;
/** After so long a way, in heights of the picture, what was seen first is hard to find again. */
const longestWay = 0.1;
/** The same for a zoom, as a logarithm. */
const mostLogGrowth = 0.03;
/** Shades by which two pictures of one scene may differ where nothing can be followed. */
const sameScene = 14;
/** By so many shades one scene may become lighter or darker. */
const mostLighter = 45;

/** Tells from picture to picture where a scene lies by now, which the camera moves. */
export class SceneFollower {
	/** What is looked for, and how that lay in the first picture. */
	#known: Seen;
	#latest: Seen;

	constructor(first: ImageBitmap) {
		this.#known = { pyramid: lookAt(first), move: noMove };
		this.#latest = this.#known;
	}

	/** From the first picture to this one; nothing once another scene has begun. */
	follow(picture: ImageBitmap): Move | undefined {
		const pyramid = lookAt(picture);
		// Small errors would add up if each picture were compared with the one before.
		const seen = [this.#known, this.#latest];
		const move =
			moveFrom(this.#known, pyramid) ??
			moveFrom(this.#latest, pyramid) ??
			seen.findLast((one) => looksLike(one.pyramid, pyramid))?.move;
		if (!move) return undefined;
		this.#latest = { pyramid, move };
		const from = this.#known.move;
		const way = Math.hypot(move.x - from.x, move.y - from.y);
		const growth = Math.log(sizeOf(move) / sizeOf(from));
		if (way > longestWay || Math.abs(growth) > mostLogGrowth)
			this.#known = this.#latest;
		return move;
	}
}

interface Seen {
	pyramid: Pyramid;
	move: Move;
}

const sizeOf = ({ a, b }: Move) => Math.hypot(a, b);

function moveFrom({ pyramid, move }: Seen, to: Pyramid): Move | undefined {
	const [{ width, height }] = to as [Shades];
	const step = moveOf(followPoints(pyramid, to), width, height);
	return step && joined(move, step);
}

/** Where nothing can be followed, as on a white wall. */
function looksLike(one: Pyramid, other: Pyramid): boolean {
	const [before, now] = [one.at(-1), other.at(-1)] as [Shades, Shades];
	const changes = now.values.map(
		(value, at) => value - (before.values[at] as number),
	);
	// Cameras let in less light as soon as something bright comes by.
	const middle = changes.toSorted()[changes.length >> 1] ?? 0;
	const light = Math.abs(middle) < mostLighter ? middle : 0;
	const difference = changes.reduce(
		(sum, change) => sum + Math.abs(change - light),
		0,
	);
	return difference < sameScene * changes.length;
}

function lookAt(picture: ImageBitmap): Pyramid {
	const { width, height } = sizeWithin(picture, longestSide);
	const { context } = readableCanvas({ width, height });
	context.drawImage(picture, 0, 0, width, height);
	return pyramidOf(shadesOf(context.getImageData(0, 0, width, height)));
}
