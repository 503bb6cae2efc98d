import type { cameraWays } from "../../protocol/jobs/photoJobs.ts";

export type CameraWay = (typeof cameraWays)[number];

/** What a camera does on its way: each part from -1 to 1. */
interface Course {
	/** From one side to the other, to the right and down. */
	slide?: readonly [across: number, down: number];
	/** To one side, to the other, and back. */
	swing?: readonly [across: number, down: number];
	/** Once around, in a circle of this size. */
	circle?: number;
	/** Nearer, or farther away. */
	approach?: 1 | -1;
}

const courses: Readonly<Record<CameraWay, Course>> = {
	up_down: { slide: [0, 1] },
	down_up: { slide: [0, -1] },
	left_to_right: { slide: [1, 0] },
	right_to_left: { slide: [-1, 0] },
	zoom_in: { approach: 1 },
	zoom_out: { approach: -1 },
	shake_side: { swing: [1, 0] },
	shake_up: { swing: [0, 1] },
	circle: { circle: 1 },
	circle_in: { circle: 0.5, approach: 1 },
	circle_out: { circle: 0.5, approach: -1 },
};

/** So much larger than the film a photo is, to leave room for the ways. */
const spareGrowth = 1.12;
/** How far the nearest things go, by the photo's size, and how much larger they get. */
const farthestMoveShare = 0.045;
const closestGrowth = 0.18;
/** The farthest go so much of that. */
const farShare = 0.52;
/** Faces are mostly above the middle; what gets larger does so around them. */
const faceLevel = 0.35;

/** Where a photo would lie in the film, which is 1 wide and 1 high. */
interface Place {
	left: number;
	top: number;
	size: number;
}

/** What the camera sees: where the farthest and the nearest things of a photo lie. */
export interface View {
	far: Place;
	near: Place;
}

/** When so much of the way is gone, from 0 to 1. */
export function viewOf(way: CameraWay, gone: number): View {
	const { slide = [0, 0], swing = [0, 0], circle = 0, approach } = courses[way];
	const gently = 0.5 - Math.cos(Math.PI * gone) / 2;
	const turn = 2 * Math.PI * gone;
	const [across, down] = [0, 1].map(
		(at) =>
			(slide[at] as number) * (2 * gently - 1) +
			(swing[at] as number) * Math.sin(turn) +
			circle * (at ? Math.cos(turn) : Math.sin(turn)),
	) as [number, number];
	const nearness = approach ? (approach === 1 ? gently : 1 - gently) : 0;
	const placeAt = (share: number): Place => {
		const growth = 1 + closestGrowth * share * nearness;
		const size = spareGrowth * growth;
		const middle = faceLevel + (0.5 - faceLevel) / growth;
		return {
			left: 0.5 - (0.5 + farthestMoveShare * share * across) * size,
			top: 0.5 - (middle + farthestMoveShare * share * down) * size,
			size,
		};
	};
	return { far: placeAt(farShare), near: placeAt(1) };
}

/** It ends where it began: who shows it again and again need not turn round. */
export const isRound = (way: CameraWay): boolean =>
	!courses[way].slide && !courses[way].approach;
