import { placeAt } from "../../mask/parts/areas.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import type { Models } from "../models.ts";
import type { Picture } from "../pictures/modelPicture.ts";
import { headsIn } from "../subject/findHeads.ts";

/** So far from its middle, by its length, there is nothing but the face, and above it the head up to here. */
const reachInFaces = { face: 0.55, head: 0.8 };
/** Whose head belongs to somebody by this share is nobody else. */
const mostlyCovered = 0.5;

/**
 * Skin is unlike hair and clothes, and like that of others beside it: a model may leave a face out
 * whose head it has found. It belongs to them, else it would stay when they go.
 */
export async function withWholeFaces(
	somebody: RoughMask,
	picture: Picture,
	models: Models,
): Promise<RoughMask> {
	const shares = somebody.shares.slice();
	for (const { centre, length, cos, sin } of await headsIn(picture, models)) {
		const face: number[] = [];
		let [head, covered] = [0, 0];
		for (const [at, share] of somebody.shares.entries()) {
			const place = placeAt(at, somebody);
			const x = (place.x * picture.width - centre.x) / length;
			const y = (place.y * picture.height - centre.y) / length;
			const far = Math.hypot(x, y);
			if (far < reachInFaces.face) face.push(at);
			else if (
				far < reachInFaces.head &&
				y * cos - x * sin < -reachInFaces.face / 2
			) {
				head++;
				covered += share;
			}
		}
		if (covered > mostlyCovered * head) for (const at of face) shares[at] = 1;
	}
	return { ...somebody, shares };
}
