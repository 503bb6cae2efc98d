import { wearsGlasses } from "../glasses/wearsGlasses.ts";
import type { Pull } from "../pull.ts";
import type { Retoucher } from "../retoucher.ts";
import { warp } from "../warp.ts";
import { both, type Change, pullOf } from "./faceChange.ts";
import { laughLess } from "./laughLess.ts";
import { FaceFrame, type FaceMesh } from "./mesh/faceFrame.ts";
import { gapOf, isMouthClosed } from "./mouthPlace.ts";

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
	otherBrowDown: [
		{
			around: [55, 107, 66, 105],
			reach: [0.22, 0.11, 0.2],
			move: [0.006, 0.022, 0],
		},
	],
	lipsTogether: [
		{ around: [13, 14], reach: [0.3, 0.17, 0.3], grow: [-0.28, 0.12] },
	],
} satisfies Record<string, readonly Change[]>;

type Muscle = keyof typeof muscles;

/** Each expression by how much of each muscle it takes; 1 is much. */
const fromClosedLips = {
	smile: { cornersUp: 1, cheeksUp: 0.8, lidsUp: 0.6 },
	bigSmile: { cornersUp: 1.25, cheeksUp: 1.5, lidsUp: 1 },
	surprised: { browsUp: 1.3, eyesOpen: 0.8, smileLess: 0.6 },
	doubtful: {
		oneBrowUp: 1.2,
		otherBrowDown: 1,
		cornersDown: 0.3,
		smileLess: 0.5,
	},
	sad: { cornersDown: 1.1, browsWorried: 1.5, smileLess: 1 },
	angry: { browsDown: 1.6, cornersDown: 1.1, lidsUp: 1, smileLess: 1 },
	calm: { cornersUp: 0.35, lidsUp: 0.3, browsUp: 0.2 },
	kiss: { lipsTogether: 1.3, lidsUp: 0.3, smileLess: 0.8 },
} satisfies Record<string, Strengths>;

type Expression = keyof typeof fromClosedLips;
interface Strengths extends Partial<Record<Muscle, number>> {
	/** By which share of what is seen between the lips they come together. */
	lipsCloser?: number;
	/** How much of a smile is left out. */
	smileLess?: number;
}
type Changes = Partial<Record<Expression, Strengths>>;

/** Who shows teeth goes on doing so. */
const fromSmile: Changes = {
	smile: { cornersUp: 0.8, cheeksUp: 0.8, lidsUp: 0.6 },
	bigSmile: { cornersUp: 0.85, cheeksUp: 1.5, lidsUp: 1 },
	doubtful: { oneBrowUp: 1.2, otherBrowDown: 1 },
};
const fromLaugh: Changes = {
	...fromSmile,
	smile: { lipsCloser: 0.55 },
	doubtful: { ...fromSmile.doubtful, lipsCloser: 0.5 },
};
/** How far the lips of who laughs are apart, in widths of the face. */
const laughingGap = 0.04;

function changesFrom(photo: ImageBitmap, frame: FaceFrame): Changes {
	if (isMouthClosed(photo, frame)) return fromClosedLips;
	return gapOf(frame) < laughingGap ? fromSmile : fromLaugh;
}

/** Behind glasses nobody sees them, and the rims would bend. */
const aroundEyes: ReadonlySet<string> = new Set<Muscle>([
	"lidsUp",
	"eyesOpen",
	"browsUp",
	"browsDown",
	"browsWorried",
	"oneBrowUp",
	"otherBrowDown",
]);
const besideGlasses = 0.35;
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

/**
 * Gives a face another expression. No tool offers that any more: photos whose last step is still
 * to be drawn may name it.
 */
export const expression: Retoucher<Expressing> = async (
	photo,
	{ mesh, expression, value },
) => {
	const frame = new FaceFrame(mesh, photo);
	const amount = value / 100;
	const byGlasses = wearsGlasses(photo, mesh) ? besideGlasses : 1;
	const {
		lipsCloser,
		smileLess = 0,
		...strengths
	}: Strengths = changesFrom(photo, frame)[expression] ??
	fromClosedLips[expression];
	const ending = smileLess * Math.min(1, amount * 2);
	const pulls = (Object.keys(strengths) as Muscle[]).flatMap((muscle) => {
		const share = aroundEyes.has(muscle) ? byGlasses : 1;
		const strength = share * (strengths[muscle] ?? 0) * amount;
		return muscles[muscle].map((change) => pullOf(frame, change, strength));
	});
	if (!lipsCloser) return warp(photo, [...endSmile(frame, ending), ...pulls]);
	const calmer = await laughLess(photo, frame, lipsCloser * amount);
	if (!pulls.length) return calmer;
	const result = await warp(calmer, pulls);
	calmer.close();
	return result;
};
