import type { FoundFace } from "../../../engine/models/faces/findFaces.ts";
import type { Expressing } from "../../../engine/photo/retouch/face/expression.ts";
import { retouch } from "../../../engine/photo/retouch/retouch.ts";

/** Strong enough to be seen, and still like somebody. */
export const usualStrength = 80;

/** A photo on which one of its faces has another expression; the photo stays as it is. */
export const withExpression = (
	photo: ImageBitmap,
	face: FoundFace,
	expression: Expressing["expression"],
	value = usualStrength,
): Promise<ImageBitmap> =>
	retouch(
		photo,
		[{ kind: "expression", mesh: face.points, expression, value }],
		(path) => Promise.reject(new Error(`A face needs no ${path}`)),
	);
