import { skinOf } from "../face/faceColors.ts";
import { FaceFrame, type FaceMesh } from "../face/faceFrame.ts";
import { wearsGlasses } from "../glasses/wearsGlasses.ts";

/** So far may a face be turned: from 0, straight ahead, to 1, from the side. */
const mostTurned = 0.32;
/** In pixels: a smaller face has nothing to show. */
const leastWidth = 60;
/** A face can be lit this much more than in its own photo; what is darker falls apart. */
const mostLight = 1.2;

/** Why the face of one photo would look wrong in another one. */
export type SwapProblem = "turned" | "small" | "glasses" | "dark";

export function swapProblem(
	photo: ImageBitmap,
	mesh: FaceMesh,
	other: ImageBitmap,
	face: FaceMesh,
): SwapProblem | undefined {
	const own = new FaceFrame(face, other);
	if (own.width < leastWidth) return "small";
	if (Math.abs(own.axes[0][2]) > mostTurned * own.width) return "turned";
	if (wearsGlasses(other, face)) return "glasses";
	const [light] = skinOf(new FaceFrame(mesh, photo), photo);
	return light > skinOf(own, other)[0] * mostLight ? "dark" : undefined;
}
