import type { FoundFace } from "../../../engine/models/faces/findFaces.ts";
import type { Size } from "../../../engine/render/placement.ts";

/** A face with some of its hair, as far as there is photo, in fractions of that. */
export function squareAround(
	{ box }: FoundFace,
	photo: Size,
): FoundFace["box"] {
	const side = Math.min(
		Math.max(box.width * photo.width, box.height * photo.height) * 1.3,
		photo.width,
		photo.height,
	);
	const [width, height] = [side / photo.width, side / photo.height];
	const inside = (middle: number, length: number) =>
		Math.max(0, Math.min(1 - length, middle - length / 2));
	return {
		x: inside(box.x + box.width / 2, width),
		y: inside(box.y + box.height / 2, height),
		width,
		height,
	};
}
