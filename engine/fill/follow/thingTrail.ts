import { centreOf, shared, sizeOf } from "../../mask/parts/areas.ts";
import type { Area } from "../../render/placement.ts";

/** A thing that has a name, and where it is in a picture (see `findThings`). */
export interface SeenThing {
	kind: number;
	/** In fractions of the picture. */
	area: Area;
}

/** From look to look, a thing gets no further than this share of its own height … */
const farthestStepShare = 0.8;
/** … and becomes no larger or smaller than by this factor. */
const mostGrowth = 2.2;
/** So much of what either covers is the same when both are one. */
const sameAreaShare = 0.35;

/** Where a thing is in each picture, from the few in which things were looked for. */
export function trailOf(
	looks: readonly (readonly SeenThing[] | undefined)[],
	first: number,
	marked: Area,
): { trail: (Area | undefined)[]; kind?: number } {
	const trail: (Area | undefined)[] = looks.map(() => undefined);
	const start = nearestLook(looks, first);
	const meant = looks[start]
		?.filter(({ area }) => overlap(area, marked) > sameAreaShare)
		.sort((a, b) => overlap(b.area, marked) - overlap(a.area, marked))[0];
	if (!meant) return { trail };
	trail[start] = meant.area;
	for (const step of [1, -1]) {
		let [last, at, way] = [meant.area, start, { x: 0, y: 0 }];
		for (let next = start + step; next in looks; next += step) {
			// Whoever isn't seen for a moment goes on.
			const expected = {
				...last,
				left: last.left + way.x * Math.abs(next - at),
				top: last.top + way.y * Math.abs(next - at),
			};
			const found = looks[next]
				?.filter(({ kind, area }) => {
					const growth = sizeOf(area) / sizeOf(last);
					return (
						kind === meant.kind &&
						growth < mostGrowth &&
						growth > 1 / mostGrowth &&
						apart(area, expected) < farthestStepShare * last.height
					);
				})
				.sort((a, b) => apart(a.area, expected) - apart(b.area, expected))[0];
			if (!found) continue;
			const steps = Math.abs(next - at);
			way = {
				x: (found.area.left - last.left) / steps,
				y: (found.area.top - last.top) / steps,
			};
			for (let between = 1; between <= steps; between++)
				trail[at + step * between] = mixed(last, found.area, between / steps);
			[last, at] = [found.area, next];
		}
	}
	return { trail, kind: meant.kind };
}

function nearestLook(
	looks: readonly (readonly SeenThing[] | undefined)[],
	first: number,
): number {
	for (let away = 0; away < looks.length; away++)
		for (const at of [first - away, first + away]) if (looks[at]) return at;
	return first;
}

function apart(one: Area, other: Area): number {
	const [a, b] = [centreOf(one), centreOf(other)];
	return Math.hypot(a.x - b.x, a.y - b.y);
}

const mixed = (from: Area, to: Area, share: number): Area => ({
	left: from.left + share * (to.left - from.left),
	top: from.top + share * (to.top - from.top),
	width: from.width + share * (to.width - from.width),
	height: from.height + share * (to.height - from.height),
});

function overlap(one: Area, other: Area): number {
	const both = shared(one, other);
	return both / (sizeOf(one) + sizeOf(other) - both);
}
