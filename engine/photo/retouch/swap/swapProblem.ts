import { skinOf } from "../face/faceColors.ts";
import { FaceFrame, type FaceMesh } from "../face/faceFrame.ts";
import { wearsGlasses } from "../glasses/wearsGlasses.ts";
import { isCovered } from "./faceParts.ts";

/** So far may a face be turned: from 0, straight ahead, to 1, from the side. */
const mostTurned = 0.32;
/** In pixels: a smaller face has nothing to show … */
const leastWidth = 60;
/** … nor has one that is enlarged more than this. */
const mostGrowth = 2.5;
/** A face can be lit this much more than in its own photo; what is darker falls apart. */
const mostLight = 1.2;

/** Why the face of one photo would look wrong in another one. */
export type SwapProblem = "turned" | "small" | "glasses" | "covered" | "dark";

export function swapProblem(
	photo: ImageBitmap,
	mesh: FaceMesh,
	other: ImageBitmap,
	face: FaceMesh,
): SwapProblem | undefined {
	const own = new FaceFrame(face, other);
	const here = new FaceFrame(mesh, photo);
	if (own.width < Math.max(leastWidth, here.width / mostGrowth)) return "small";
	if (Math.abs(own.axes[0][2]) > mostTurned * own.width) return "turned";
	if (wearsGlasses(other, face)) return "glasses";
	if (isCovered(other, own)) return "covered";
	const [light] = skinOf(here, photo);
	return light > skinOf(own, other)[0] * mostLight ? "dark" : undefined;
}
