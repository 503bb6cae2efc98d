import type { KeyframePoint } from "../../src/project/timelineItem.ts";

interface View {
	scale: number;
	x?: number;
	y?: number;
	degrees?: number;
}

type Move = readonly [from: View, to: View, easing?: string];

/** How a picture wanders while it is seen. None leaves an edge of the canvas bare. */
const moves: Readonly<Record<string, Move>> = {
	still: [{ scale: 1 }, { scale: 1 }],
	in: [{ scale: 1 }, { scale: 1.14 }, "easeOutSine"],
	out: [{ scale: 1.16 }, { scale: 1 }, "easeOutSine"],
	left: [
		{ scale: 1.16, x: 0.075 },
		{ scale: 1.16, x: -0.075 },
	],
	right: [
		{ scale: 1.16, x: -0.075 },
		{ scale: 1.16, x: 0.075 },
	],
	up: [
		{ scale: 1.16, y: -0.075 },
		{ scale: 1.16, y: 0.075 },
	],
	down: [
		{ scale: 1.16, y: 0.075 },
		{ scale: 1.16, y: -0.075 },
	],
	/** Falls back from close by, and rests. */
	punch: [{ scale: 1.35 }, { scale: 1.02 }, "easeOutExpo"],
	/** Leaps closer at the end, into the next one. */
	dive: [{ scale: 1 }, { scale: 1.4 }, "easeInQuint"],
	tilt: [
		{ scale: 1.2, degrees: -2.5 },
		{ scale: 1.12, degrees: 2 },
	],
	sway: [
		{ scale: 1.12, degrees: 2 },
		{ scale: 1.2, degrees: -2.5 },
	],
};

/** What a clip of the main track needs to move so, as a template stores it. */
export function moving(name: string, seconds: number) {
	const move = moves[name];
	if (!move) throw new RangeError(`There is no move "${name}"`);
	const [from, to, e] = move;
	const radians = ({ degrees = 0 }: View) => (degrees * Math.PI) / 180;
	const values = {
		canvasScale: [from.scale, to.scale],
		canvasPosX: [from.x ?? 0, to.x ?? 0],
		canvasPosY: [from.y ?? 0, to.y ?? 0],
		canvasRotation: [radians(from), radians(to)],
	} as const;
	const keyframes: Record<string, KeyframePoint[]> = {};
	for (const [key, [first, last]] of Object.entries(values))
		if (first !== last)
			keyframes[key] = [
				{ t: 0, v: first, e },
				{ t: seconds, v: last },
			];
	return {
		canvasTransformScale: from.scale,
		canvasTransformDx: from.x ?? 0,
		canvasTransformDy: from.y ?? 0,
		canvasTransformRotation: radians(from),
		keyframeTimes: Object.keys(keyframes).length ? [0, seconds] : [],
		keyframes,
	};
}
