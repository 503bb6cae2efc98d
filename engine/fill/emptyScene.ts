import { drawMask, readMask } from "../mask/maskPicture.ts";
import { readableCanvas } from "../media/readableCanvas.ts";
import { fillHole } from "./fillHole.ts";
import { ontoPlan, planOf, type ScenePlan, usualScene } from "./filmedScene.ts";
import type { MarkedLook } from "./markThing.ts";
import type { SeenScene, WideView } from "./seenScene.ts";
import { softlyAround } from "./softlyAround.ts";

/** Around a thing so much goes with it, by the picture's height. */
export const rim = 0.015;
/** More than this of what is behind it can't be made up. */
const mostHidden = 0.4;

export interface EmptyScene {
	picture: OffscreenCanvas;
	plan: ScenePlan;
}

/** A scene without the marked thing, as finely as it is shown; nothing when too little is known. */
export function emptyScene(
	scene: SeenScene,
	looks: readonly MarkedLook[],
): EmptyScene | undefined {
	const [first] = scene.views as [WideView];
	const plan = planOf(scene.area(), first.picture.height);
	const sure = scene.views.filter(({ at }) => looks[at]?.isSure);
	const views = sure.map(({ picture, move, at }) => {
		const { canvas, context } = readableCanvas(picture);
		context.drawImage(picture, 0, 0);
		context.globalCompositeOperation = "destination-out";
		const hole = thingIn(looks[at] as MarkedLook, rim);
		context.drawImage(hole, 0, 0, picture.width, picture.height);
		return { picture: canvas, move };
	});
	const picture = usualScene(views, plan);
	const context = picture.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const pixels = context.getImageData(0, 0, plan.width, plan.height);
	const needed = readMask(pathOf(looks, plan), plan).alpha;
	const hole = Uint8Array.from(needed, (share, at) =>
		pixels.data[at * 4 + 3] ? 0 : share ? 1 : 2,
	);
	const missing = hole.reduce((all, is) => all + Number(is === 1), 0);
	const path = needed.reduce((all, share) => all + Number(share > 0), 0);
	if (missing > mostHidden * path) return undefined;
	if (missing) {
		fillHole(pixels, hole);
		for (const [at, is] of hole.entries())
			if (is === 1) pixels.data[at * 4 + 3] = 255;
		context.putImageData(pixels, 0, 0);
	}
	return { picture, plan };
}

/** Wherever in the scene the thing was. */
function pathOf(
	looks: readonly MarkedLook[],
	plan: ScenePlan,
): OffscreenCanvas {
	const { canvas, context } = readableCanvas(plan);
	for (const look of looks) {
		context.setTransform(ontoPlan(look, look.move, plan));
		context.drawImage(thingIn(look, 2 * rim), 0, 0);
	}
	return canvas;
}

const thingIn = (look: MarkedLook, by: number) =>
	drawMask(
		softlyAround(
			look.stands.map((is) => Number(is === 2)),
			look,
			by,
		),
	);
