import type { OpenFile } from "../../render/openFile.ts";
import { type Bokeh, bokeh } from "./bokeh.ts";
import { type Cut, cut } from "./cut.ts";
import { type Beautify, beautify } from "./face/beautify.ts";
import { type Expressing, expression } from "./face/expression.ts";
import { type Eyes, eye } from "./face/eyes.ts";
import { type FaceBlur, faceBlur } from "./face/faceBlur.ts";
import { type Lighting, lighting } from "./face/lighting.ts";
import { type MakeUp, makeUp } from "./face/makeUp/makeUp.ts";
import { type Sculpt, sculpt } from "./face/sculpt.ts";
import { type TeethWhiten, teethWhiten } from "./face/teethWhiten.ts";
import { type Geometry, geometry } from "./geometry.ts";
import { type Glasses, glasses } from "./glasses/glasses.ts";
import { type FaceExposure, faceExposure } from "./light/faceExposure.ts";
import { type Relight, relight } from "./light/relight.ts";
import { type Move, move } from "./move.ts";
import { type Patch, patch } from "./patch.ts";
import { type Repaint, repaint } from "./repaint.ts";
import type { Retoucher } from "./retoucher.ts";
import { type Sky, sky } from "./sky/sky.ts";

/**
 * What works on a photo's pixels themselves, by name: what it is told, and what does it.
 * The same runs on the photo at the size of the screen, while a finger moves a slider, and
 * at its full size when it is kept. So places are fractions of the photo's width and height.
 */
const retouches = {
	patch,
	repaint,
	cut,
	move,
	bokeh,
	eye,
	makeUp,
	sculpt,
	teethWhiten,
	lighting,
	faceBlur,
	beautify,
	faceExposure,
	relight,
	glasses,
	expression,
	geometry,
	sky,
};

interface RetouchOptions {
	patch: Patch;
	repaint: Repaint;
	cut: Cut;
	move: Move;
	bokeh: Bokeh;
	eye: Eyes;
	makeUp: MakeUp;
	sculpt: Sculpt;
	teethWhiten: TeethWhiten;
	lighting: Lighting;
	faceBlur: FaceBlur;
	beautify: Beautify;
	faceExposure: FaceExposure;
	relight: Relight;
	glasses: Glasses;
	expression: Expressing;
	geometry: Geometry;
	sky: Sky;
}

type Kind = keyof RetouchOptions;

/** One change of a photo's pixels, such as `{ kind: "patch", path, left: 0.5, … }`. */
export type Retouch = {
	[K in Kind]: { kind: K } & RetouchOptions[K];
}[Kind];

/** The photo after some changes, as a new picture. */
export async function retouch(
	photo: ImageBitmap,
	changes: readonly Retouch[],
	openFile: OpenFile,
	isWide = false,
): Promise<ImageBitmap> {
	let result = photo;
	for (const change of changes) {
		const before = result;
		const work = retouches[change.kind] as Retoucher<Retouch>;
		result = await work(before, change, openFile, isWide);
		if (before !== photo) before.close();
	}
	return result;
}
