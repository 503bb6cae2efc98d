import { wearsGlasses } from "../glasses/wearsGlasses.ts";
import type { Pull } from "../pull.ts";
import type { Retoucher } from "../retoucher.ts";
import { warp } from "../warp.ts";
import { closeMouth } from "./closeMouth.ts";
import { both, type Change, pullOf } from "./faceChange.ts";
import { FaceFrame, type FaceMesh } from "./faceFrame.ts";
import { gapOf, isMouthClosed, type Opening, openMouth } from "./openMouth.ts";

const eye = [33, 133, 159, 145];
const brow = [46, 55, 105, 70, 107];

/** What the muscles of a face do, each for itself. */
const muscles = {
	/** Lips get longer and thinner, and bend as a whole. */
	cornersUp: [
		...both({
			around: [61],
			reach: [0.21, 0.17, 0.22],
			move: [-0.022, -0.038, 0],
		}),
		{ around: [13, 14], reach: [0.3, 0.12, 0.3], grow: [0, -0.08] },
	],
	cornersDown: both({
		around: [61],
		reach: [0.15, 0.14, 0.2],
		move: [0.004, 0.03, 0],
	}),
	cheeksUp: both({
		around: [205, 50],
		reach: [0.2, 0.2, 0.25],
		move: [-0.006, -0.022, 0],
	}),
	/** Only the lower lid comes up. */
	lidsUp: both({
		around: [145],
		beside: [0, 0.02, 0],
		reach: [0.16, 0.07, 0.15],
		move: [0, -0.014, 0],
	}),
	eyesOpen: both({ around: eye, reach: [0.19, 0.13, 0.2], grow: [0.03, 0.3] }),
	/** The lids below stay where they are. */
	browsUp: both({
		around: brow,
		beside: [0, -0.045, 0],
		reach: [0.3, 0.125, 0.25],
		move: [0, -0.04, 0],
	}),
	browsDown: both({
		around: [55, 107, 66],
		reach: [0.2, 0.1, 0.2],
		move: [0.012, 0.026, 0],
	}),
	browsWorried: both({
		around: brow,
		reach: [0.24, 0.12, 0.2],
		turn: -0.2,
	}),
	oneBrowUp: [
		{
			around: [276, 285, 334, 300, 336],
			beside: [0, -0.045, 0],
			reach: [0.3, 0.125, 0.25],
			move: [0, -0.045, 0],
		},
	],
	lipsTogether: [
		{ around: [13, 14], reach: [0.3, 0.17, 0.3], grow: [-0.28, 0.12] },
	],
	jawDown: [
		{ around: [152, 17], reach: [0.42, 0.3, 0.4], move: [0, 0.035, 0] },
	],
} satisfies Record<string, readonly Change[]>;

type Muscle = keyof typeof muscles;

/** Each expression by how much of each muscle it takes; 1 is much. */
export const expressions = {
	smile: { cornersUp: 1, cheeksUp: 0.8, lidsUp: 0.6 },
	bigSmile: { cornersUp: 1.25, cheeksUp: 1.5, lidsUp: 1 },
	calm: { cornersUp: 0.35, lidsUp: 0.3, browsUp: 0.2 },
	surprised: { browsUp: 1, eyesOpen: 0.4, lipsTogether: 0.6, jawDown: 0.7 },
	doubtful: { oneBrowUp: 1, cornersDown: 0.3 },
	sad: { cornersDown: 0.9, browsWorried: 0.9 },
	angry: { browsDown: 1, cornersDown: 0.5, lidsUp: 0.8 },
	kiss: { lipsTogether: 1.3, lidsUp: 0.3 },
} satisfies Record<string, Partial<Record<Muscle, number>>>;

/** Glasses would bend with what moves behind them. */
const aroundEyes: ReadonlySet<Muscle> = new Set([
	"lidsUp",
	"eyesOpen",
	"browsUp",
	"browsDown",
	"browsWorried",
	"oneBrowUp",
]);
const besideGlasses = 0.35;

export type Expression = keyof typeof expressions;

/** How lips that are closed part for it, at its full strength. */
const openings: Partial<Record<Expression, Opening>> = {
	surprised: { height: 0.05, width: 0.58 },
};

/** Nobody laughs with these: lips that are open close, and what is left of a smile goes. */
const withoutLaughing: Partial<Record<Expression, number>> = {
	calm: 0.3,
	doubtful: 0.7,
	sad: 1,
	angry: 1,
	kiss: 0.8,
};

/** Where the jaw hangs lower, too little of a face is left when it comes up. */
const widestGap = 0.2;

/** Draws the corners of a smiling mouth down to its middle, and lets it get narrower. */
function endSmile(frame: FaceFrame, share: number): Pull[] {
	const [corners, middle] = [frame.at(78, 308), frame.at(13, 14)];
	const [, down] = frame.axes;
	const below = [0, 1, 2].reduce(
		(sum, axis) =>
			sum +
			(down[axis] as number) *
				((middle[axis] as number) - (corners[axis] as number)),
		0,
	);
	const raised = Math.max(0, Math.min(0.06, below / frame.width ** 2));
	return both({
		around: [61],
		reach: [0.18, 0.18, 0.14],
		move: [raised * 0.75, raised, 0],
	}).map((change) => pullOf(frame, change, share));
}

export interface Expressing {
	mesh: FaceMesh;
	expression: Expression;
	/** From 0 to 100. */
	value: number;
}

/** Gives a face another expression. */
export const expression: Retoucher<Expressing> = async (
	photo,
	{ mesh, expression, value },
) => {
	const frame = new FaceFrame(mesh, photo);
	const strengths: Partial<Record<Muscle, number>> = expressions[expression];
	const byGlasses = wearsGlasses(photo, mesh) ? besideGlasses : 1;
	const ending = (withoutLaughing[expression] ?? 0) * Math.min(1, value / 50);
	const pulls = (Object.keys(strengths) as Muscle[]).flatMap((muscle) => {
		const share = aroundEyes.has(muscle) ? byGlasses : 1;
		const strength = (share * (strengths[muscle] ?? 0) * value) / 100;
		return muscles[muscle].map((change) => pullOf(frame, change, strength));
	});
	const isClosed = isMouthClosed(photo, frame);
	const opening = openings[expression];
	if (opening && isClosed) {
		const height = (opening.height * value) / 100;
		return warpAnew(
			await openMouth(photo, frame, { ...opening, height }),
			pulls,
		);
	}
	const calmed = [...endSmile(frame, ending), ...pulls];
	if (ending && !isClosed && gapOf(frame) < widestGap)
		return warpAnew(await closeMouth(photo, frame), calmed);
	return warp(photo, calmed);
};

async function warpAnew(photo: ImageBitmap, pulls: readonly Pull[]) {
	const result = await warp(photo, pulls);
	photo.close();
	return result;
}
