import { boxBlur } from "../mask/boxBlur.ts";
import type { MaskPicture } from "../mask/maskPicture.ts";
import type { Raster } from "./raster.ts";

/** A hole is judged at a size at which the photo's longer side has so many pixels. */
export const judgedSide = 256;
/** Parts of this size, in pixels, are compared. */
const partSide = 6;
const partStep = 3;
/** The same ground lies as high in a photo, give or take this share of its height. */
const tall = 0.08;
/** So much of what was filled looks like something beside it … */
const mostParts = 0.8;
/** … but for this, in a hole that takes the whole photo. Small ones are seen less. */
const mostStrange = { calm: 19, detailed: 7 };
const seenAnyhow = 0.25;
/** Before a blurred background colours may run into each other. */
const calm = 8;
/** A smear has less than this share of the detail around it, where there is any. */
const leastDetail = 0.71;
const leastAround = 6;
/** In smaller holes than this nobody sees it. */
const smallest = 0.15;
/** Most places have less detail than this share of them; the others are edges. */
const usual = 0.7;
/** So far around a hole its surroundings are looked at, by the root of its size. */
const around = 0.35;

interface HoleSigns {
	/** The root of the photo's share that the hole takes. */
	size: number;
	/** How far most of the filling is from anything that lies as high in the photo. */
	strange: number;
	/** How much goes on around the hole, and how much of that in it. */
	detail: number;
	kept: number;
}

/** Whether people would see that something is missing in a photo. */
export function isPoorHole(photo: Raster, hole: MaskPicture): boolean {
	const { size, strange, detail, kept } = signsOfHole(photo, hole);
	const most = mostStrange[detail > calm ? "detailed" : "calm"];
	const isSmeared =
		size > smallest && detail >= leastAround && kept < leastDetail;
	return isSmeared || strange * (size + seenAnyhow) > most;
}

function signsOfHole(photo: Raster, { alpha }: MaskPicture): HoleSigns {
	const { width, height } = photo;
	const isHole = Float32Array.from(alpha, (share) => (share > 60 ? 1 : 0));
	const size = Math.sqrt(isHole.reduce((sum, is) => sum + is, 0));
	const reach = Math.max(4, Math.round(size * around));
	const near = boxBlur(isHole, width, height, reach);
	const changes = changesOf(photo);
	const usualIn = (isWithin: (at: number) => boolean) => {
		const found = changes.filter((_, at) => isWithin(at)).sort();
		return found[Math.floor(usual * found.length)] ?? 0;
	};
	const outside = usualIn((at) => !isHole[at] && (near[at] as number) > 0.02);
	const inside = usualIn((at) => isHole[at] === 1);
	return {
		size: size / Math.sqrt(width * height),
		strange: strangeness(photo, isHole, changes),
		detail: outside,
		kept: (inside + 2) / (outside + 2),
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

function strangeness(
	{ width, height, data }: Raster,
	isHole: Float32Array,
	changes: Float32Array,
): number {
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
	const distances = made.map(({ y, look }) => {
		let least = 200 ** 2;
		for (const other of known) {
			if (Math.abs(other.y - y) > tall * height + partStep) continue;
			let sum = 0;
			for (const [part, value] of look.entries())
				sum += (value - (other.look[part] as number)) ** 2;
			least = Math.min(least, sum);
		}
		return Math.sqrt(least);
	});
	distances.sort((one, other) => one - other);
	return distances[Math.floor(mostParts * (distances.length - 1))] ?? 0;
}
