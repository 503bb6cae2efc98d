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

/** Nor is it so dark there, in parts of the cheeks' light, unless behind sunglasses. */
const darkLens = 0.6;

/** Whether the rims of glasses are seen below somebody's eyes. */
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
		const column = Math.round((x - part.left) * scale);
		const row = Math.round((y - part.top) * scale);
		const at =
			Math.max(0, Math.min(height - 1, row)) * width +
			Math.max(0, Math.min(width - 1, column));
		return labAt(data, at)[0];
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
	return least > darkest || shaded >= dips.length * 0.8;
}
