import { readMask } from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { ontoPlan, type ScenePlan, type SceneView } from "./filmedScene.ts";

/** So small a scene tells which pictures show it. */
const tellingSidePixels = 160;

/**
 * What is needed of a scene, from as few of its pictures as possible: each shows its ground as
 * sharply as it was filmed, where a mean of many would be a smear. What a picture leaves
 * see-through comes from others; what none shows stays so.
 */
export function sharpScene(
	views: readonly SceneView[],
	plan: ScenePlan,
	needed: CanvasImageSource,
): OffscreenCanvas {
	const scale = Math.min(
		1,
		tellingSidePixels / Math.max(plan.width, plan.height),
	);
	const small = {
		width: Math.ceil(plan.width * scale),
		height: Math.ceil(plan.height * scale),
		place: new DOMMatrix().scale(scale).multiply(plan.place),
	};
	const left = readMask(needed, small).alpha;
	const shown = views.map((view) => {
		const { canvas, context } = readableCanvas(small);
		draw(view, small, context);
		return { view, alpha: readMask(canvas, small).alpha };
	});
	const { canvas, context } = readableCanvas(plan);
	context.globalCompositeOperation = "destination-over";
	for (;;) {
		const [best] = shown
			.map(({ view, alpha }) => ({ view, alpha, gain: gainOf(left, alpha) }))
			.sort((a, b) => b.gain - a.gain);
		if (!best?.gain) break;
		draw(best.view, plan, context);
		for (const [at, share] of best.alpha.entries())
			if (share > 250) left[at] = 0;
	}
	const pixels = context.getImageData(0, 0, plan.width, plan.height);
	for (let at = 3; at < pixels.data.length; at += 4)
		pixels.data[at] = (pixels.data[at] as number) > 250 ? 255 : 0;
	context.putImageData(pixels, 0, 0);
	return canvas;
}

function draw(
	{ picture, move }: SceneView,
	plan: ScenePlan,
	context: OffscreenCanvasRenderingContext2D,
): void {
	context.setTransform(ontoPlan(picture, move, plan));
	context.drawImage(picture, 0, 0);
	context.resetTransform();
}

const gainOf = (left: Uint8Array, alpha: Uint8Array) =>
	left.reduce(
		(sum, is, at) => sum + Number(is && (alpha[at] as number) > 250),
		0,
	);
