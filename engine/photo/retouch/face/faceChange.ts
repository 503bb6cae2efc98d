import type { Pull } from "../pull.ts";
import type { FaceFrame, Way } from "./mesh/faceFrame.ts";

/** One change of a feature, at its full strength. */
export interface Change {
	/** Points of the mesh whose middle it works around. */
	around: readonly number[];
	/** From there on, in widths of the face. */
	beside?: Way;
	/** Half axes of what it reaches, in widths of the face. */
	reach: Way;
	move?: Way;
	/** Larger by this part, all around or only across and down. */
	grow?: number | readonly [across: number, down: number];
	/** Clockwise, in radians. */
	turn?: number;
}

/** The same on the other side of the face. */
const mirrored = ({ around, beside, move, turn, ...same }: Change): Change => ({
	...same,
	around: around.map((index) => otherSide[index] ?? index),
	beside: beside && [-beside[0], beside[1], beside[2]],
	move: move && [-move[0], move[1], move[2]],
	turn: turn && -turn,
});
export const both = (left: Change): Change[] => [left, mirrored(left)];

/** Points left of the viewer, and their like on the right. */
const otherSide: Readonly<Record<number, number>> = {
	...{ 33: 263, 133: 362, 159: 386, 145: 374, 468: 473 },
	...{ 46: 276, 105: 334, 107: 336, 70: 300, 55: 285, 63: 293, 66: 296 },
	...{ 129: 358, 98: 327, 61: 291, 234: 454, 116: 345, 123: 352 },
	...{ 132: 361, 58: 288, 172: 397, 136: 365, 150: 379 },
};

export function pullOf(frame: FaceFrame, change: Change, amount: number): Pull {
	const { around, beside = [0, 0, 0], reach, move, grow, turn = 0 } = change;
	const [x, y] = frame.at(...around);
	const [besideX, besideY] = frame.way(beside);
	const [moveX, moveY] = frame.way(move ?? [0, 0, 0]);
	return {
		at: [x + besideX, y + besideY],
		reach: frame.ellipse(reach),
		move: [moveX * amount, moveY * amount],
		stretch: grow === undefined ? undefined : growth(frame, grow, amount),
		turn: turn * amount,
	};
}

/** Only what is seen of a direction can grow along it. */
function growth(
	{ axes: [across, down], width }: FaceFrame,
	grow: number | readonly [across: number, down: number],
	amount: number,
): Pull["stretch"] {
	if (typeof grow === "number") return [grow * amount, 0, 0, grow * amount];
	const along = (one: 0 | 1, two: 0 | 1) =>
		((grow[0] * across[one] * across[two] + grow[1] * down[one] * down[two]) *
			amount) /
		width ** 2;
	return [along(0, 0), along(0, 1), along(1, 0), along(1, 1)];
}
