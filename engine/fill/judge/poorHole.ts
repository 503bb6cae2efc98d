import { boxBlur } from "../../mask/boxBlur.ts";
import type { MaskPicture } from "../../mask/maskPicture.ts";
import type { Raster } from "../raster.ts";

/** A hole is judged at a size at which the photo's longer side has so many pixels. */
export const judgedSide = 256;
/** Parts of this size, in pixels, are compared. */
const partSide = 6;
const partStep = 3;
/** The same ground lies as high in a photo, give or take this share of its height. */
const sameHeightShare = 0.08;
/** So much of what was filled looks like something beside it … */
const mostParts = 0.8;
/** … but for this, in a hole that takes the whole photo. Small ones are seen less. */
const mostStrange = { calm: 19, detailed: 7 };
const seenAnyhow = 0.25;
/** Before a blurred background colours may run into each other. */
const calmDetail = 8;
/** A smear has less than this share of the detail that the same colours have elsewhere, where there is any. */
const leastDetailShare = 0.75;
const leastAround = 6;
/** So far apart are colours at most that are the same … */
const sameColor = 5;
/** … and so many parts have them at least where they tell anything. */
const fewestAlikeParts = 5;
/** In smaller holes than this few people see it, … */
const smallestSmearSize = 0.3;
/** … and in smaller ones than that where more than this goes on around them. */
const smallestLivelySmearSize = 0.22;
export const livelyDetail = 15;
/** Most places have less detail than this share of them; the others are edges. */
const usualDetailShare = 0.7;
/** So far around a hole its surroundings are looked at, by the root of its size. */
const aroundHoleShare = 0.35;

interface HoleSigns {
	/** The root of the photo's share that the hole takes. */
	size: number;
	/** How far most of the filling is from anything that lies as high in the photo. */
	strange: number;
	/** How much goes on around the hole. */
	detail: number;
	/** How much goes on in it, beside the same colours elsewhere. */
	kept: number;
}

/** Whether people would see that something is missing in a photo. */
export function isPoorHole(photo: Raster, hole: MaskPicture): boolean {
	const { size, strange, detail, kept } = signsOfHole(photo, hole);
	const most = mostStrange[detail > calmDetail ? "detailed" : "calm"];
	const smallest =
		detail > livelyDetail ? smallestLivelySmearSize : smallestSmearSize;
	const isSmeared =
		size > smallest && detail >= leastAround && kept < leastDetailShare;
	return isSmeared || strange * (size + seenAnyhow) > most;
}

export function signsOfHole(photo: Raster, { alpha }: MaskPicture): HoleSigns {
	const { width, height } = photo;
	const isHole = Float32Array.from(alpha, (share) => (share > 60 ? 1 : 0));
	const size = Math.sqrt(isHole.reduce((sum, is) => sum + is, 0));
	const reach = Math.max(4, Math.round(size * aroundHoleShare));
	const near = boxBlur(isHole, width, height, reach);
	const changes = changesOf(photo);
	const outside = changes
		.filter((_, at) => !isHole[at] && (near[at] as number) > 0.02)
		.sort();
	return {
		size: size / Math.sqrt(width * height),
		...compared(photo, isHole, changes),
		detail: outside[Math.floor(usualDetailShare * outside.length)] ?? 0,
	};
}

/** How much each place differs from those before and above it. */
function changesOf({ width, height, data }: Raster): Float32Array {
	const changes = new Float32Array(width * height);
	for (let at = width + 1; at < changes.length; at++)
		for (let part = at * 4; part < at * 4 + 3; part++) {
			const own = data[part] as number;
			const change =
				Math.abs(own - (data[part - 4] as number)) +
				Math.abs(own - (data[part - width * 4] as number));
			changes[at] = Math.max(changes[at] as number, change);
		}
	return changes;
}

/** What was filled beside all that lies as high in the photo. */
function compared(
	{ width, height, data }: Raster,
	isHole: Float32Array,
	changes: Float32Array,
): Pick<HoleSigns, "strange" | "kept"> {
	const known: { y: number; look: number[] }[] = [];
	const made: typeof known = [];
	for (let y = 0; y + partSide <= height; y += partStep)
		for (let x = 0; x + partSide <= width; x += partStep) {
			const sums = [0, 0, 0];
			const squares = [0, 0, 0];
			let [holes, change] = [0, 0];
			for (let row = y; row < y + partSide; row++)
				for (let at = row * width + x; at < row * width + x + partSide; at++) {
					holes += isHole[at] as number;
					change += changes[at] as number;
					for (let part = 0; part < 3; part++) {
						const value = data[at * 4 + part] as number;
						(sums[part] as number) += value;
						(squares[part] as number) += value * value;
					}
				}
			const count = partSide ** 2;
			const contrast = squares.reduce((sum, square, part) => {
				const mean = (sums[part] as number) / count;
				return sum + Math.sqrt(Math.max(0, square / count - mean ** 2));
			}, 0);
			const look = [
				...sums.map((sum) => sum / count / 2),
				(change / count) * 1.5,
				contrast / 2,
			];
			if (holes > count / 2) made.push({ y, look });
			else if (!holes) known.push({ y, look });
		}
	let [own, elsewhere] = [1, 1];
	const distances = made.map(({ y, look }) => {
		let least = 200 ** 2;
		const alike: number[] = [];
		for (const other of known) {
			if (Math.abs(other.y - y) > sameHeightShare * height + partStep) continue;
			let [sum, apart] = [0, 0];
			for (const [part, value] of look.entries()) {
				const difference = value - (other.look[part] as number);
				sum += difference ** 2;
				if (part < 3) apart = Math.max(apart, Math.abs(difference));
			}
			least = Math.min(least, sum);
			if (apart < sameColor) alike.push(other.look[3] as number);
		}
		if (alike.length >= fewestAlikeParts) {
			own += (look[3] as number) + 1;
			elsewhere +=
				(alike.sort((a, b) => a - b)[alike.length >> 1] as number) + 1;
		}
		return Math.sqrt(least);
	});
	distances.sort((one, other) => one - other);
	return {
		strange: distances[Math.floor(mostParts * (distances.length - 1))] ?? 0,
		kept: own / elsewhere,
	};
}
