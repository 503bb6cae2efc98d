import { boundsOf } from "../../mask/parts/boundsOf.ts";
import { withoutCrumbs } from "../../mask/parts/withoutCrumbs.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Area } from "../../render/placement.ts";
import { findPeople } from "../answers/findPeople.ts";
import type { Models } from "../models.ts";

/** Room around people, by their own size: arms and legs were overlooked from afar. */
const roomShare = 0.3;
/** Never closer than this part of the picture. */
const closestPart = 0.3;
/** The longest side of what is found. */
const longestSide = 768;

/** Looks closer at the people of a film than at the rest: arms and fingers are small. */
export class PeopleUpClose {
	#pictures = 0;
	#around?: Area;

	constructor(
		private readonly models: Models,
		/** How likely a place belongs to people, by what the model says. */
		private readonly judge = likely,
		/** So often, in pictures, the whole picture is looked at, for those who come into it. */
		private readonly wholeLook = 15,
	) {}

	async find(picture: ImageBitmap): Promise<RoughMask> {
		const whole = { left: 0, top: 0, ...sizeOf(picture) };
		if (!this.#around || this.#pictures % this.wholeLook === 0) {
			const seen = await this.#look(picture, whole);
			this.#around = around(seen, whole, picture) ?? whole;
		}
		this.#pictures++;
		const part = this.#around;
		const seen = await this.#look(picture, part);
		this.#around = around(seen, part, picture);
		return spread(seen, part, picture);
	}

	async #look(picture: ImageBitmap, part: Area): Promise<RoughMask> {
		const people = await findPeople(picture, this.models, undefined, part);
		return withoutCrumbs({ ...people, shares: people.shares.map(this.judge) });
	}
}

/** From up close, what may be an arm is one. */
const likely = (share: number) =>
	Math.min(1, Math.max(0, (share - 0.15) / 0.4));

const sizeOf = ({ width, height }: ImageBitmap) => ({ width, height });

/** Where people are seen in a part of the picture, with room around them. */
function around(
	seen: RoughMask,
	part: Area,
	picture: ImageBitmap,
): Area | undefined {
	const bounds = boundsOf(seen);
	if (!bounds) return undefined;
	const side = (from: number, length: number, of: number, start: number) => {
		const wanted = Math.max(length * (1 + 2 * roomShare), closestPart * of);
		const begin = Math.max(0, start + from + (length - wanted) / 2);
		return [begin, Math.min(of, begin + wanted) - begin] as const;
	};
	const [across, down] = [part.width / seen.width, part.height / seen.height];
	const [left, width] = side(
		bounds.left * across,
		bounds.width * across,
		picture.width,
		part.left,
	);
	const [top, height] = side(
		bounds.top * down,
		bounds.height * down,
		picture.height,
		part.top,
	);
	return { left, top, width, height };
}

/** What was found in a part, as a mask of the whole picture. */
function spread(
	seen: RoughMask,
	part: Area,
	{ width, height }: ImageBitmap,
): RoughMask {
	const scale = Math.min(
		longestSide / Math.max(width, height),
		Math.max(seen.width / part.width, seen.height / part.height),
	);
	const whole = {
		width: Math.round(width * scale),
		height: Math.round(height * scale),
	};
	const [left, top] = [
		Math.round(part.left * scale),
		Math.round(part.top * scale),
	];
	const size = {
		width: Math.min(whole.width - left, Math.round(part.width * scale)),
		height: Math.min(whole.height - top, Math.round(part.height * scale)),
	};
	const shares = new Float32Array(whole.width * whole.height);
	const found = stretch(seen.shares, seen, size);
	for (let y = 0; y < size.height; y++)
		shares.set(
			found.subarray(y * size.width, (y + 1) * size.width),
			(top + y) * whole.width + left,
		);
	return { ...whole, shares };
}
