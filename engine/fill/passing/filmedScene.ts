import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Area, Size } from "../../render/placement.ts";
import { back, type Move } from "../../steady/cameraMove.ts";

/** A picture of a scene, and how the scene lies in it. */
export interface SceneView {
	picture: CanvasImageSource & Size;
	move: Move;
}

/** Pixels of a scene, whatever part of it a picture shows. */
export interface ScenePlan extends Size {
	/** A pixel's place, from heights of a picture. */
	place: DOMMatrix;
}

/** What fewer of the pictures show, by their share, may be something that passes. */
const leastShown = 0.15;
/** So many rows are worked out at once, which needs little memory. */
const rowsAtOnce = 32;

/** From a picture's pixels to those of a plan. */
export function ontoPlan(
	{ width, height }: Size,
	move: Move,
	{ place }: ScenePlan,
): DOMMatrix {
	const { a, b, x, y } = back(move);
	return place
		.multiply(new DOMMatrix([a, b, -b, a, x, y]))
		.scale(1 / height)
		.translate(-width / 2, -height / 2);
}

/** Room for a part of a scene, measured in heights of a picture. */
export const planOf = (
	{ left, top, width, height }: Area,
	scale: number,
): ScenePlan => ({
	width: Math.ceil(width * scale),
	height: Math.ceil(height * scale),
	place: new DOMMatrix().scale(scale).translate(-left, -top),
});

/**
 * A scene without what only passes through it: each pixel is as it mostly is. What none of the
 * pictures shows is see-through; what a picture leaves see-through isn't counted.
 */
export function usualScene(
	views: readonly SceneView[],
	plan: ScenePlan,
): OffscreenCanvas {
	const { width, height } = plan;
	const { canvas, context } = readableCanvas(plan);
	const rows = readableCanvas({ width, height: rowsAtOnce });
	const values = [0, 1, 2].map(() => new Uint8Array(views.length));
	for (let top = 0; top < height; top += rowsAtOnce) {
		const seen = views.map(({ picture, move }) => {
			rows.context.resetTransform();
			rows.context.clearRect(0, 0, width, rowsAtOnce);
			rows.context.setTransform(
				new DOMMatrix()
					.translate(0, -top)
					.multiply(ontoPlan(picture, move, plan)),
			);
			rows.context.drawImage(picture, 0, 0);
			return rows.context.getImageData(0, 0, width, rowsAtOnce).data;
		});
		const usual = new ImageData(width, rowsAtOnce);
		for (let at = 0; at < usual.data.length; at += 4) {
			let count = 0;
			for (const data of seen) {
				if ((data[at + 3] as number) < 250) continue;
				for (const [part, all] of values.entries())
					all[count] = data[at + part] as number;
				count++;
			}
			if (!count || count < leastShown * views.length) continue;
			for (const [part, all] of values.entries())
				usual.data[at + part] = all.subarray(0, count).sort()[count >> 1] ?? 0;
			usual.data[at + 3] = 255;
		}
		context.putImageData(usual, 0, top);
	}
	return canvas;
}
