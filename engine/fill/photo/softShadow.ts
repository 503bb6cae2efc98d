import { boxBlur } from "../../mask/boxBlur.ts";
import type { MaskPicture } from "../../mask/maskPicture.ts";
import type { Raster } from "../raster.ts";

/** Around a thing, its soft shadow reaches so far at most, by the root of the thing's size. */
const shadowReachShare = 0.5;
/** From there on to here the ground shows how bright it would be without. */
const groundReachShare = 1.2;
/** Ground that is darker than usual by less than this is not seen as a shadow … */
const leastDarkerShare = 0.035;
/** … nor is what this share of that ground is anyway. */
const unusualShare = 0.05;
/** On ground that differs by more than this anyway, nobody sees it. */
const mostVaried = 0.9;
/** A shadow takes as much of each colour, give or take so much of it. */
const tintLevels = 20;
/** So far beyond what is seen of it, in pixels, it has not faded yet. */
const fadingPixels = 2;
/** What goes on beyond its reach is something else, unless that is less than this beside its width. */
const mostOpen = 0.15;

/**
 * Where the ground around a thing is a little darker than farther away: too little to be told from
 * other ground by a glance at single places, but seen as a ring once the thing is gone.
 */
export function softShadowOf(
	{ width, height, data }: Raster,
	thing: MaskPicture,
	subject: MaskPicture,
): MaskPicture {
	const isThing = Float32Array.from(thing.alpha, (is) => (is > 20 ? 1 : 0));
	const size = Math.sqrt(isThing.reduce((sum, is) => sum + is, 0));
	const near = boxBlur(
		isThing,
		width,
		height,
		Math.ceil(shadowReachShare * size),
	);
	const isGround = near.map((share, at) =>
		share < 1e-4 && (subject.alpha[at] as number) < 128 ? 1 : 0,
	);
	const radius = Math.ceil(groundReachShare * size);
	const weight = boxBlur(isGround, width, height, radius);
	// A bright thing would light up what touches it.
	const isBeside = isThing.map((is) => 1 - is);
	const open = boxBlur(isBeside, width, height, 1);
	const colors = [0, 1, 2].map((part) => {
		const seen = Float32Array.from(
			isGround,
			(_, at) => data[at * 4 + part] as number,
		);
		const all = boxBlur(
			seen.map((value, at) => value * (isGround[at] as number)),
			width,
			height,
			radius,
		);
		const beside = boxBlur(
			seen.map((value, at) => value * (isBeside[at] as number)),
			width,
			height,
			1,
		);
		return {
			seen: beside.map((sum, at) => sum / ((open[at] as number) + 1e-6)),
			usual: all.map((sum, at) => sum / ((weight[at] as number) + 1e-6)),
		};
	});
	const sum = (kind: "seen" | "usual", at: number) =>
		colors.reduce((sum, color) => sum + (color[kind][at] as number), 1);
	const light = isGround.map((_, at) =>
		(weight[at] as number) > 1e-3 ? sum("seen", at) / sum("usual", at) : 1,
	);
	const around = boxBlur(isThing, width, height, radius);
	const usual = light
		.filter((_, at) => isGround[at] && (around[at] as number) > 0)
		.sort();
	const most = Math.min(
		1 - leastDarkerShare,
		usual[Math.floor(unusualShare * usual.length)] ?? 0,
	);
	if (most < mostVaried)
		return { width, height, alpha: new Uint8Array(width * height) };
	const isShaded = (at: number) =>
		(light[at] as number) < most &&
		(subject.alpha[at] as number) < 128 &&
		colors.every(
			({ seen, usual }) =>
				Math.abs(
					(seen[at] as number) - (light[at] as number) * (usual[at] as number),
				) < tintLevels,
		);
	const found = new Float32Array(width * height);
	const seen = isThing.map((is) => is);
	for (const [start, is] of isThing.entries()) {
		if (!is) continue;
		const part = [start];
		let goesOn = 0;
		for (const at of part) {
			if ((near[at] as number) < 1e-4) {
				goesOn++;
				continue;
			}
			const x = at % width;
			for (const to of [
				x > 0 ? at - 1 : -1,
				x < width - 1 ? at + 1 : -1,
				at - width,
				at + width,
			])
				if (seen[to] === 0 && isShaded(to)) {
					seen[to] = 1;
					part.push(to);
				}
		}
		if (goesOn > mostOpen * Math.sqrt(part.length)) continue;
		for (const at of part.slice(1)) found[at] = 1;
	}
	const grown = boxBlur(found, width, height, fadingPixels);
	const alpha = Uint8Array.from(grown, (share) => (share > 0.05 ? 255 : 0));
	return { width, height, alpha };
}
