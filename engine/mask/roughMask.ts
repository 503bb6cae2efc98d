import type { Size } from "../render/placement.ts";

/** What a model takes for the subject: from 0 to 1, row by row, over the whole picture. */
export interface RoughMask extends Size {
	shares: Float32Array;
}
