import { drawMask, readMask } from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Size } from "../../render/placement.ts";
import { pixelsAt } from "../follow/pixelsAt.ts";
import { isHoleSeen, isTorn } from "../judge/isHoleSeen.ts";
import { addLight } from "./addLight.ts";
import { completeScene } from "./completeScene.ts";
import { ontoPlan, planOf, type ScenePlan } from "./filmedScene.ts";
import { lightChange } from "./lightChange.ts";
import type { MarkedLook } from "./markThing.ts";
import type { SeenScene, WideView } from "./seenScene.ts";
import { sharpScene } from "./sharpScene.ts";
import { softlyAround } from "./softlyAround.ts";

/** Around a thing so much goes with it, by the picture's height. */
const rimShare = 0.015;
/** So many pictures tell whether people would see that something is missing. */
const judgedPictures = 3;
/** Edges that were filmed are right, though they may lie a little aside (see `hasTornEdges`). */
const mostTorn = 14_000;

export interface EmptyScene {
	picture: OffscreenCanvas;
	plan: ScenePlan;
}

/**
 * A scene without the marked thing, as finely as it is shown. What no picture shows is made up;
 * nothing when that is more than a share of what is behind the thing, or when people would see that
 * something is missing. `usual` is the same, small.
 */
export function emptyScene(
	scene: SeenScene,
	looks: readonly MarkedLook[],
	usual: EmptyScene,
	mostHidden: number,
): EmptyScene | undefined {
	const [first] = scene.views as [WideView];
	const plan = planOf(scene.area(), first.picture.height);
	const sure = scene.views.filter(({ at }) => looks[at]?.isSure);
	const views = sure.map(({ picture, move, at }) => {
		const { canvas, context } = readableCanvas(picture);
		context.drawImage(picture, 0, 0);
		context.globalCompositeOperation = "destination-out";
		const hole = maskOf(looks[at] as MarkedLook, 1, rimShare);
		context.drawImage(hole, 0, 0, picture.width, picture.height);
		return { picture: canvas, move };
	});
	const path = pathOf(looks, plan);
	const picture = sharpScene(views, plan, path);
	const small = usual.picture;
	const [known, own] = [pixelsAt(small, small), pixelsAt(small, picture)];
	const isKnown = (at: number) =>
		known.data[at * 4 + 3] === 255 && own.data[at * 4 + 3] === 255;
	addLight(picture, lightChange(known, own, isKnown), small);
	const needed = readMask(path, plan).alpha;
	if (hiddenShare(picture, needed) > mostHidden) return undefined;
	const made = completeScene(picture, needed);
	const empty = { picture, plan };
	const step = Math.max(1, (sure.length - 1) / (judgedPictures - 1));
	for (let at = 0; at < sure.length; at += step) {
		const view = sure[Math.floor(at)] as WideView;
		const look = looks[view.at] as MarkedLook;
		if (isMissed(view.picture, look, empty, made)) return undefined;
	}
	return empty;
}

function hiddenShare(picture: OffscreenCanvas, needed: Uint8Array): number {
	const { data } = pixelsAt(picture, picture);
	const [all, hidden] = [1, 0].map((hides) =>
		needed.reduce(
			(sum, is, at) => sum + Number(is && (hides || data[at * 4 + 3] !== 255)),
			0,
		),
	) as [number, number];
	return hidden / (all || 1);
}

/** Whether people would see in a picture that something is missing; a part of the scene was made up. */
function isMissed(
	view: WideView["picture"],
	look: MarkedLook,
	scene: EmptyScene,
	made: OffscreenCanvas,
): boolean {
	const picture = behindThing(view, look, scene);
	if (isTorn(view, { picture, left: 0, top: 0 }, undefined, mostTorn))
		return true;
	const photo = readableCanvas(view);
	photo.context.drawImage(view, 0, 0);
	photo.context.drawImage(picture, 0, 0);
	const rest = behindThing(view, look, scene, made);
	return isHoleSeen(photo.canvas, { picture: rest, left: 0, top: 0 });
}

/** What the scene, or a part of it, shows where the thing is in a picture, in the picture's light. */
export function behindThing(
	size: Size,
	look: MarkedLook,
	{ picture, plan }: EmptyScene,
	part = picture,
): OffscreenCanvas {
	const { canvas, context } = readableCanvas(size);
	const mask = maskOf(look, 2, rimShare);
	context.drawImage(mask, 0, 0, size.width, size.height);
	context.globalCompositeOperation = "source-in";
	context.setTransform(ontoPlan(size, look.move, plan).inverse());
	context.drawImage(part, 0, 0);
	context.resetTransform();
	context.globalCompositeOperation = "source-over";
	const small = readableCanvas(look);
	small.context.setTransform(ontoPlan(look, look.move, plan).inverse());
	small.context.drawImage(picture, 0, 0);
	const scene = pixelsAt(look, small.canvas);
	const { alpha } = readMask(mask, look);
	const isKnown = (at: number) =>
		!look.stands[at] && !alpha[at] && scene.data[at * 4 + 3] === 255;
	addLight(canvas, lightChange(look, scene, isKnown), look);
	return canvas;
}

/** Wherever in the scene the thing was. */
function pathOf(
	looks: readonly MarkedLook[],
	plan: ScenePlan,
): OffscreenCanvas {
	const { canvas, context } = readableCanvas(plan);
	for (const look of looks) {
		context.setTransform(ontoPlan(look, look.move, plan));
		context.drawImage(maskOf(look, 2, 2 * rimShare), 0, 0);
	}
	context.resetTransform();
	return canvas;
}

/** Covers what stands in a look, or only the thing, which is 2. */
const maskOf = (look: MarkedLook, least: number, by: number) =>
	drawMask(
		softlyAround(
			look.stands.map((is) => Number(is >= least)),
			look,
			by,
		),
	);
