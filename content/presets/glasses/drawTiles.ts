import { drawFace } from "../drawFace.ts";
import { presets } from "./presets.ts";

export const drawTiles = (size: number) =>
	drawFace(presets.glasses, size, 1.05, ({ retouch: style }, mesh) => ({
		kind: "glasses",
		mesh,
		style,
	}));
