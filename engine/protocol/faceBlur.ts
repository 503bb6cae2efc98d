import type { FacePlace } from "../models/filmFaces/faceTrails.ts";

/** Centre and size, in fractions of the source picture. */
export interface FaceBox {
	cx: number;
	cy: number;
	w: number;
	h: number;
}

/** The faces of one picture, and how strongly they are blurred: from 1 to 100. */
export interface FaceBlurNow {
	blurRadius: number;
	targetFaces: readonly FaceBox[];
}

export interface FaceBlur extends FaceBlurNow {
	/** Faces that move, over the source's time. */
	trails?: readonly (readonly FacePlace[])[];
	startTime?: number;
	endTime?: number;
}
