/*
 * Turns the values of the face sliders into one list of pulls and bends the photo with all of them
 * in a single warp. A table holds, for each slider, the changes it makes: the mesh points it works
 * around, how far it reaches, and a move, a turn or a growth at full strength. A slider's value
 * only scales these changes, so tuning a feature means editing the table and not the function
 * below it.
 */
import type { Retoucher } from "../retoucher.ts";
import { warp } from "../warp.ts";
import { both, type Change, pullOf } from "./faceChange.ts";
import { FaceFrame, type FaceMesh } from "./mesh/faceFrame.ts";

/**
 * Four sliders share these points, each through `both`, so a change here shifts size, height,
 * distance and angle of the eyes together.
 */
const eye = [33, 133, 159, 145];
/**
 * Shared by four brow sliders; `eyebrowMidPos` names its own two points instead, as it lifts only
 * a part of the brow.
 */
const brow = [46, 55, 105, 70, 107];
const nose = [1, 98, 327, 195];

/** What each slider changes, by its name. */
const features = {
	faceForeheadSize: [
		{ around: [10], reach: [0.7, 0.42, 0.6], move: [0, -0.08, 0] },
	],
	faceCheekboneSize: both({
		around: [116, 123],
		reach: [0.26, 0.26, 0.3],
		move: [-0.04, 0, 0],
	}),
	faceHorSize: both({
		around: [132],
		reach: [0.42, 0.7, 0.5],
		move: [-0.055, 0, 0],
	}),
	faceChinVerSize: [
		{ around: [152], reach: [0.42, 0.3, 0.4], move: [0, 0.07, 0] },
	],
	faceChinSize: both({
		around: [172, 136],
		reach: [0.3, 0.32, 0.3],
		move: [-0.05, 0, 0],
	}),
	// Only the brow: the lid below it would open the eye.
	eyebrowVerPos: both({
		around: brow,
		beside: [0, -0.035, 0],
		reach: [0.25, 0.1, 0.2],
		move: [0, -0.032, 0],
	}),
	eyebrowSeperation: both({
		around: brow,
		reach: [0.25, 0.12, 0.2],
		move: [-0.03, 0, 0],
	}),
	eyebrowAngle: both({
		around: brow,
		reach: [0.26, 0.15, 0.2],
		turn: 0.18,
	}),
	eyebrowVerSize: both({
		around: brow,
		reach: [0.26, 0.075, 0.2],
		grow: [0, 0.4],
	}),
	eyebrowMidPos: both({
		around: [105, 63],
		reach: [0.12, 0.1, 0.12],
		move: [0, -0.028, 0],
	}),
	noseHorSize: [{ around: nose, reach: [0.27, 0.34, 0.5], grow: 0.2 }],
	noseVerSize: [
		{ around: [1, 2], reach: [0.24, 0.28, 0.4], move: [0, 0.05, 0] },
	],
	noseBridgeHorSize: [
		{ around: [6, 197, 195], reach: [0.15, 0.26, 0.2], grow: [0.35, 0] },
	],
	noseTipHorSize: [
		{ around: [1, 4], reach: [0.13, 0.12, 0.2], grow: [0.35, 0] },
	],
	noseTipVerSize: [
		{ around: [1], reach: [0.16, 0.16, 0.25], move: [0, -0.035, 0] },
	],
	noseHoleSize: both({
		around: [129, 98],
		reach: [0.11, 0.11, 0.15],
		move: [-0.025, 0, 0],
	}),
	eyesSize: both({ around: eye, reach: [0.2, 0.17, 0.2], grow: 0.25 }),
	eyesVerSize: both({
		around: eye,
		reach: [0.2, 0.13, 0.2],
		grow: [0, 0.35],
	}),
	eyesSeperation: both({
		around: eye,
		reach: [0.21, 0.18, 0.2],
		move: [-0.03, 0, 0],
	}),
	eyesAngle: both({ around: eye, reach: [0.2, 0.16, 0.2], turn: 0.18 }),
	eyesBallHor: [
		{ around: [468], reach: [0.07, 0.05, 0.07], move: [0.018, 0, 0] },
		{ around: [473], reach: [0.07, 0.05, 0.07], move: [0.018, 0, 0] },
	],
	eyesBallVer: [
		{ around: [468], reach: [0.06, 0.05, 0.06], move: [0, -0.012, 0] },
		{ around: [473], reach: [0.06, 0.05, 0.06], move: [0, -0.012, 0] },
	],
	lipsVerPos: [
		{ around: [13, 14], reach: [0.32, 0.17, 0.3], move: [0, -0.035, 0] },
	],
	lipsSize: [{ around: [13, 14], reach: [0.3, 0.17, 0.3], grow: 0.25 }],
	lipsUpperSize: [
		{ around: [37, 267], reach: [0.22, 0.07, 0.2], move: [0, -0.022, 0] },
	],
	lipsLowerSize: [
		{ around: [17], reach: [0.22, 0.08, 0.2], move: [0, 0.025, 0] },
	],
	lipsSmile: both({
		around: [61],
		reach: [0.15, 0.14, 0.2],
		move: [-0.015, -0.035, 0],
	}),
	earsSize: both({
		around: [234],
		beside: [-0.07, 0, -0.1],
		reach: [0.14, 0.28, 0.25],
		grow: 0.3,
	}),
	earsRotation: both({
		around: [234],
		beside: [-0.07, 0, -0.1],
		reach: [0.14, 0.28, 0.25],
		turn: -0.25,
	}),
	// What stands out of the face goes farther than the rest of it.
	rotationHorizontal: [
		{ around: [1, 6], reach: [0.6, 0.75, 0.5], move: [0.05, 0, 0] },
		{ around: [1, 4], reach: [0.2, 0.26, 0.3], move: [0.03, 0, 0] },
	],
	rotationVertical: [
		{ around: [1, 6], reach: [0.6, 0.75, 0.5], move: [0, -0.05, 0] },
		{ around: [1, 4], reach: [0.22, 0.2, 0.3], move: [0, -0.025, 0] },
	],
} satisfies Record<string, readonly Change[]>;

/**
 * Taken from the table's keys, so a new entry there is a new slider. The table uses `satisfies`
 * because a declared `Record<string, …>` type would widen this to any string.
 */
export type FaceCode = keyof typeof features;

export interface Sculpt {
	/**
	 * The numbers in the table are indexes into these points.
	 */
	mesh: FaceMesh;
	/** From -50 to 50. */
	values: Readonly<Partial<Record<FaceCode, number>>>;
}

/** Gives a face other proportions. */
export const sculpt: Retoucher<Sculpt> = (photo, { mesh, values }) => {
	// One frame serves all pulls, so each is placed by the face as it came in, not by where an
	// earlier pull has moved it.
	const frame = new FaceFrame(mesh, photo);
	// The pulls follow the order of the table, whatever order `values` has its keys in. A slider
	// may give several pulls, such as the two of `rotationHorizontal`, hence the flattening.
	const changes = (Object.keys(features) as FaceCode[]).flatMap((name) => {
		// A value of 50 gives 1, the full change; 25 gives 0.5, and -50 gives -1, the opposite
		// way. Nothing is clamped here, so 100 would double the change.
		const amount = (values[name] ?? 0) / 50;
		// Sliders that are missing or at zero add no pull.
		return amount
			? features[name].map((change) => pullOf(frame, change, amount))
			: [];
	});
	return warp(photo, changes);
};
