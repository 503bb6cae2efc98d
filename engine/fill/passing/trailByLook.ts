import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Area } from "../../render/placement.ts";
import { back, joined, type Move, noMove } from "../../steady/cameraMove.ts";
import { ThingFollower } from "../follow/thingFollower.ts";
import type { Look } from "./seenScene.ts";

/** From look to look, a thing gets no further, by the picture's height, from where it is expected. */
const farthestStepShare = 0.08;
/** What differs by more from the thing's look, or by so much more than before, is something else. */
const mostDifferenceLevels = 40;
const mostGrowth = 1.5;
const slackLevels = 8;
const adaptedShare = 0.2;
/** What moves by less in the scene stands still, in heights of the picture. */
const standingStillShare = 0.015;

/**
 * Where a thing that has no name is in each look, found by how it looked where it was marked.
 * Nothing when it only stands there.
 */
export function trailByLook(
	looks: readonly Look[],
	first: number,
	mask: OffscreenCanvas,
	marked: Area,
): (Area | undefined)[] | undefined {
	const trail: (Area | undefined)[] = looks.map(() => undefined);
	const start = looks[first] as Look;
	trail[first] = marked;
	let moves = false;
	for (const side of [1, -1]) {
		const thing = new ThingFollower(pictureOf(start), mask);
		let [last, way, usual] = [noMove, noMove, 10];
		for (let at = first + side; looks[at]; at += side) {
			const look = looks[at] as Look;
			const before = looks[at - side] as Look;
			thing.see(pictureOf(look));
			const scene = joined(back(before.move), look.move);
			const onItsWay = { ...last, x: last.x + way.x, y: last.y + way.y };
			const places = [last, joined(last, scene), onItsWay];
			const found = thing.findAmong(places, farthestStepShare);
			const most = Math.min(
				mostDifferenceLevels,
				mostGrowth * usual + slackLevels,
			);
			if (!found || found.difference > most) break;
			usual += adaptedShare * (found.difference - usual);
			thing.learn(found.move);
			way = { ...noMove, x: found.move.x - last.x, y: found.move.y - last.y };
			last = found.move;
			trail[at] = movedArea(marked, last, look);
			const stood = joined(back(start.move), look.move);
			const [was, is] = [stood, last].map((move) =>
				middleOf(movedArea(marked, move, look), look),
			) as [Place, Place];
			moves ||= Math.hypot(was.x - is.x, was.y - is.y) > standingStillShare;
		}
	}
	return moves ? trail : undefined;
}

interface Place {
	x: number;
	y: number;
}

function pictureOf({ width, height, data }: Look): OffscreenCanvas {
	const { canvas, context } = readableCanvas({ width, height });
	const picture = new ImageData(width, height);
	picture.data.set(data);
	context.putImageData(picture, 0, 0);
	return canvas;
}

/** Moves are counted from the picture's middle, in heights of it. */
function movedArea(
	{ left, top, width, height }: Area,
	{ a, b, x, y }: Move,
	picture: Look,
): Area {
	const wide = picture.width / picture.height;
	const fromX = (left + width / 2 - 0.5) * wide;
	const fromY = top + height / 2 - 0.5;
	const size = Math.hypot(a, b);
	return {
		left: (a * fromX - b * fromY + x) / wide + 0.5 - (size * width) / 2,
		top: b * fromX + a * fromY + y + 0.5 - (size * height) / 2,
		width: size * width,
		height: size * height,
	};
}

/** In heights of the picture. */
const middleOf = (
	{ left, top, width, height }: Area,
	picture: Look,
): Place => ({
	x: ((left + width / 2) * picture.width) / picture.height,
	y: top + height / 2,
});
