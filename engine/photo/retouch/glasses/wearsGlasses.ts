import { eyeLids } from "../face/eyeLids.ts";
import { skinOf } from "../face/faceColors.ts";
import { FaceFrame, type FaceMesh, outline } from "../face/faceFrame.ts";
import { facePixels } from "../face/facePixels.ts";
import { areaAround } from "../face/softLayer.ts";
import { labAt } from "../labColors.ts";

/** A face is looked at this many pixels wide. */
const faceWidth = 200;
/** How thick a rim may be, in widths of the face. */
const rim = 0.035;

/** Skin alone is never this much darker along a line below both eyes. */
const darkest = 0.25;

/** Thin rims are fainter: what joins both lenses across the nose tells them from folds of skin. */
const darkestWithBridge = 0.19;
/** From between the brows down the nose, where nothing else lies across. */
const noseRidge = [8, 168, 6, 197, 195];

/** Nor is it so dark there, in parts of the cheeks' light, unless behind sunglasses. */
const darkLens = 0.6;

/** Whether the rims of glasses are seen below somebody's eyes, or between them. */
export function wearsGlasses(photo: ImageBitmap, mesh: FaceMesh): boolean {
	const frame = new FaceFrame(mesh, photo);
	const part = areaAround(frame.points(outline), 0, photo);
	const { data, width, height, scale } = facePixels(
		photo,
		frame,
		part,
		faceWidth,
	);
	const lightAt = (x: number, y: number) => {
		const inside = (at: number, most: number) =>
			Math.max(0, Math.min(most - 1.001, at));
		const column = inside((x - part.left) * scale - 0.5, width);
		const row = inside((y - part.top) * scale - 0.5, height);
		const at = Math.floor(row) * width + Math.floor(column);
		const [right, down] = [column % 1, row % 1];
		const across = (pixel: number) =>
			labAt(data, pixel)[0] * (1 - right) + labAt(data, pixel + 1)[0] * right;
		return across(at) * (1 - down) + across(at + width) * down;
	};
	const [skin] = skinOf(frame, photo);
	let shaded = 0;
	const dips = eyeLids.flatMap(({ lower }) =>
		[0.25, 0.4, 0.5, 0.6, 0.75].map((share) => {
			const [x, y] = frame.at(lower[Math.round(share * 8)] as number);
			const light = (down: number) => {
				const [right, below] = frame.way([0, down, 0]);
				return lightAt(x + right, y + below);
			};
			if (light(0.07) < skin * darkLens) shaded++;
			let deepest = 0;
			for (let down = 0.06; down < 0.24; down += 0.005) {
				const around = Math.min(light(down - rim), light(down + rim));
				deepest = Math.max(deepest, 1 - light(down) / (around + 0.02));
			}
			return deepest;
		}),
	);
	// Some places may lie behind hair.
	const least = dips.sort((a, b) => a - b)[3] as number;
	return (
		least > darkest ||
		shaded >= dips.length * 0.8 ||
		least + bridgeOf(frame, lightAt) > darkestWithBridge
	);
}

/** How much darker a line across the nose is than what lies on both sides of it. */
function bridgeOf(
	frame: FaceFrame,
	lightAt: (x: number, y: number) => number,
): number {
	const steps = 10;
	const ridge = frame.points(noseRidge).flatMap(([x, y], index, all) => {
		const [nextX, nextY] = all[index + 1] ?? [x, y];
		return Array.from(
			{ length: index < all.length - 1 ? steps : 1 },
			(_, step) =>
				[
					x + ((nextX - x) * step) / steps,
					y + ((nextY - y) * step) / steps,
				] as const,
		);
	});
	const dips = [-0.03, -0.015, 0, 0.015, 0.03].map((beside) => {
		const [right, down] = frame.way([beside, 0, 0]);
		const lights = ridge.map(([x, y]) => lightAt(x + right, y + down));
		const reach = 6;
		return Math.max(
			...lights.slice(reach, -reach).map((light, at) => {
				const around = Math.min(
					lights[at] as number,
					lights[at + 2 * reach] as number,
				);
				return 1 - light / (around + 0.001);
			}),
		);
	});
	return dips.sort((a, b) => a - b)[1] as number;
}
