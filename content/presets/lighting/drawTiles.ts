/*
 * Draws the lighting tiles by relighting a face with each preset's own plan.
 */
import { drawFace } from "../drawFace.ts";
import { presets } from "./presets.ts";

export const drawTiles = (size: number) =>
	drawFace(presets.lighting, size, 1.7, ({ retouch: plan }, mesh, mask) => ({
		kind: "relight",
		mask,
		faces: [mesh],
		plan,
		value: 100,
	}));
