import { boxBlur } from "../../mask/boxBlur.ts";
import { readMask } from "../../mask/maskPicture.ts";
import { sizeWithin } from "../../render/placement.ts";
import { facesLeft, type People } from "./bystanders.ts";

/** So large is the mask looked at. */
const longestSide = 512;
/** Between what lies so near, by a face's height, its features go on … */
const bridgedShare = 0.16;
/** … where no place is covered like this all around. */
const solidShare = 0.97;
/** A piece so high, by the face's height, holds an eye, the nose or the mouth. */
const featureShare = 0.3;

/** Whether letters hide so much of a face in one piece that nobody can tell what was there. */
export function hidesFace(
	mask: OffscreenCanvas,
	people?: Pick<People, "faces">,
	pieceShare = bridgedShare,
): boolean {
	const { width, height, alpha } = readMask(
		mask,
		sizeWithin(mask, longestSide),
	);
	const covers = Float32Array.from(alpha, (share) => Number(share > 127));
	return (people?.faces ?? []).some((face) => {
		const radius = Math.round((face.height * height * pieceShare) / 2);
		// Of faces in the distance, people see no features.
		if (!radius) return false;
		const near = boxBlur(covers, width, height, radius);
		for (let y = 0; y < 1; y += 0.05)
			for (let x = 0; x < 1; x += 0.05) {
				const column = Math.floor((face.x + x * face.width) * width);
				const row = Math.floor((face.y + y * face.height) * height);
				if ((near[row * width + column] ?? 0) > solidShare) return true;
			}
		return false;
	});
}

/** Whether somebody who stays would lose an eye, the nose or the mouth: skin would come there. */
export const takesFeatures = (mask: OffscreenCanvas, people: People): boolean =>
	hidesFace(mask, { faces: facesLeft(people, mask) }, featureShare);
