import { colorWithin, skinOf } from "../face/faceColors.ts";
import { FaceFrame, type FaceMesh } from "../face/faceFrame.ts";
import { wearsGlasses } from "../glasses/wearsGlasses.ts";
import { cheeks, isCovered } from "./faceParts.ts";

/** So far may a face be turned: from 0, straight ahead, to 1, from the side … */
const mostTurned = 0.45;
/** … and the side from which it looks away may be seen so much where it comes to. */
const mostHidden = 0.25;
/** As far may one face be lifted more than the other: brows and chins look strange from below. */
const mostLifted = 0.5;
/** In pixels: of a smaller face nobody would know whose it is … */
const leastPlace = 48;
/** … a smaller one has nothing to show elsewhere … */
const leastWidth = 60;
/** … nor has one that is enlarged more than this. */
const mostGrowth = 2.5;
/** A face can be lit this much more than in its own photo; what is darker falls apart. */
const mostLight = 1.5;
/** One cheek may be in the shade, but not this much more than in the other photo. */
const mostShade = 0.4;

export type SwapProblem =
	"turned" | "apart" | "small" | "glasses" | "covered" | "light";

/** Why no other face would look right in place of this one. */
export function placeProblem(
	photo: ImageBitmap,
	mesh: FaceMesh,
): SwapProblem | undefined {
	const frame = new FaceFrame(mesh, photo);
	if (frame.width < leastPlace) return "small";
	if (Math.abs(turnOf(frame)) > mostTurned) return "turned";
	return wearsGlasses(photo, mesh) ? "glasses" : undefined;
}

/** To the right or the left, from the front (0) to the side (1). */
const turnOf = ({ axes: [across], width }: FaceFrame) => across[2] / width;

/** Towards the sky or the ground. */
const liftOf = ({ axes: [, down], width }: FaceFrame) => down[2] / width;

/** Why the face of one photo would look wrong in another one. */
export function swapProblem(
	photo: ImageBitmap,
	mesh: FaceMesh,
	other: ImageBitmap,
	face: FaceMesh,
): SwapProblem | undefined {
	const own = new FaceFrame(face, other);
	const here = new FaceFrame(mesh, photo);
	if (own.width < Math.max(leastWidth, here.width / mostGrowth)) return "small";
	const turn = turnOf(own);
	const hidden = Math.abs(turn) * (1 - Math.sign(turn) * turnOf(here));
	if (Math.abs(turn) > mostTurned) return "turned";
	const lift = Math.abs(liftOf(own) - liftOf(here));
	if (hidden > mostHidden || lift > mostLifted) return "apart";
	if (wearsGlasses(other, face)) return "glasses";
	if (isCovered(other, own)) return "covered";
	const isDark = skinOf(here, photo)[0] > skinOf(own, other)[0] * mostLight;
	const shade = shadeOn(here, photo) - shadeOn(own, other);
	return isDark || Math.abs(shade) > mostShade ? "light" : undefined;
}

/** How much darker one cheek is than the other: from -1 to 1, by the side where it is. */
function shadeOn(frame: FaceFrame, photo: ImageBitmap): number {
	const [left, right] = cheeks.map(
		(cheek) => colorWithin(frame, photo, cheek)[0],
	) as [number, number];
	return (left - right) / Math.max(left, right);
}
