import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Area } from "../../render/placement.ts";
import { completeScene } from "./completeScene.ts";
import type { EmptyScene } from "./emptyScene.ts";
import {
	ontoPlan,
	planOf,
	type ScenePlan,
	type SceneView,
	usualScene,
} from "./filmedScene.ts";
import { type Gains, lightGains } from "./lightGains.ts";
import type { Look, SeenScene, WideView } from "./seenScene.ts";
import { sceneIn } from "./unlikeScene.ts";

/** A scene as it mostly is, as small as its looks, without what is in an area of each of them. */
export function usualWithout(
	areas: readonly (Area | undefined)[],
	scene: SeenScene,
): EmptyScene {
	const plan = planOf(scene.area(), scene.size.height);
	const mostly = (lights?: readonly Gains[]) =>
		usualScene(
			scene.views.map((view) =>
				without(view, areas[view.at], lights?.[view.at]),
			),
			plan,
		);
	let picture = mostly();
	const lights = scene.looks.map((look) =>
		lightGains(look.data, sceneIn(look, { picture, plan })),
	);
	// Each place is seen in other pictures: it would keep their light.
	if (lights.flat().some((gain) => gain !== 1)) picture = mostly(lights);
	completeScene(picture, pathOf(scene.looks, areas, plan));
	return { picture, plan };
}

/** A view without what is in an area. */
function without(
	{ picture, move }: WideView,
	area: Area | undefined,
	gains: Gains | undefined,
): SceneView {
	if (!area && !gains) return { picture, move };
	const { canvas, context } = readableCanvas(picture);
	context.drawImage(picture, 0, 0);
	const { width, height } = picture;
	if (gains?.some((gain) => gain !== 1)) {
		const pixels = context.getImageData(0, 0, width, height);
		for (let at = 0; at < pixels.data.length; at += 4)
			for (const [part, gain] of gains.entries())
				(pixels.data[at + part] as number) /= gain;
		context.putImageData(pixels, 0, 0);
	}
	if (!area) return { picture: canvas, move };
	context.clearRect(
		area.left * width,
		area.top * height,
		area.width * width,
		area.height * height,
	);
	return { picture: canvas, move };
}

/** Wherever in the scene the thing was. */
function pathOf(
	looks: readonly Look[],
	areas: readonly (Area | undefined)[],
	plan: ScenePlan,
): Uint8Array {
	const { context } = readableCanvas(plan);
	for (const [at, look] of looks.entries()) {
		const { left, top, width, height } = areas[at] ?? noArea;
		context.setTransform(ontoPlan(look, look.move, plan));
		context.fillRect(
			left * look.width,
			top * look.height,
			width * look.width,
			height * look.height,
		);
	}
	const { data } = context.getImageData(0, 0, plan.width, plan.height);
	return Uint8Array.from({ length: data.length / 4 }, (_, at) =>
		Number(data[at * 4 + 3] !== 0),
	);
}

const noArea: Area = { left: 0, top: 0, width: 0, height: 0 };
