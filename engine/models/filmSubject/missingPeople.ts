import { agreement } from "../../mask/parts/agreement.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import type { Area } from "../../render/placement.ts";
import { findThings, person } from "../answers/findThings.ts";
import type { Models } from "../models.ts";
import type { Picture } from "../pictures/modelPicture.ts";
import { type Head, headsIn } from "../subject/findHeads.ts";

/** So often, in pictures, people are looked for. */
const picturesPerSearch = 8;
/** Somebody who counts is that likely and fills so much of the picture's height. */
const leastLikelihood = 0.5;
const leastHeight = 0.4;
/** Whoever is whole covers so much of the area around them. */
const leastCovered = 0.25;
/** A face counts from this part of the picture's height on, and of a head that is cut out so much is covered. */
const leastFace = 0.12;
const leastOfHead = 0.75;
/** From one picture to the next, so much of what is cut out stays. */
const leastKept = 0.6;
/** So many of the latest pictures have to be unlike the ones before them. */
const mostJumps = 2;

/** Notices when people in a film aren't cut out, or only in pieces. */
export class MissingPeople {
	#pictures = 0;
	#before?: RoughMask;
	#jumps = 0;
	#areMissing = false;

	/** `found` is what is cut out of the next picture. */
	async isMissingIn(
		picture: Picture,
		found: RoughMask,
		models: Models,
	): Promise<boolean> {
		if (this.#before && agreement(found, this.#before) < leastKept)
			this.#jumps++;
		this.#before = found;
		if (this.#pictures++ % picturesPerSearch === 0) {
			// From a little farther away, whoever fills the picture is found as well.
			const heads = await headsIn(picture, models);
			const things = await findThings(picture, models, undefined, 0.8);
			this.#areMissing =
				this.#jumps > mostJumps ||
				heads.some(
					(head) =>
						head.length > leastFace * picture.height &&
						coveredIn(found, areaOf(head, picture)) < leastOfHead,
				) ||
				things.some(
					({ kind, likelihood, area }) =>
						kind === person &&
						likelihood > leastLikelihood &&
						area.height > leastHeight &&
						coveredIn(found, area) < leastCovered,
				);
			this.#jumps = 0;
		}
		return this.#areMissing;
	}
}

/** Most of a head, in fractions of the picture: a face with its forehead. */
function areaOf({ centre, length }: Head, { width, height }: Picture): Area {
	const left = Math.max(0, (centre.x - 0.35 * length) / width);
	const top = Math.max(0, (centre.y - 0.65 * length) / height);
	return {
		left,
		top,
		width: Math.min(1, (centre.x + 0.35 * length) / width) - left,
		height: Math.min(1, (centre.y + 0.35 * length) / height) - top,
	};
}

/** How much of an area a mask covers. */
function coveredIn({ width, height, shares }: RoughMask, area: Area): number {
	const [left, top] = [area.left * width, area.top * height].map(Math.floor);
	const right = Math.min(width, (area.left + area.width) * width);
	const bottom = Math.min(height, (area.top + area.height) * height);
	let [sum, count] = [0, 0];
	for (let y = top as number; y < bottom; y++)
		for (let x = left as number; x < right; x++) {
			sum += shares[y * width + x] as number;
			count++;
		}
	return count ? sum / count : 1;
}
