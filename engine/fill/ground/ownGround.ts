import { boxBlur } from "../../mask/boxBlur.ts";
import { partsOf } from "../../mask/parts/partsOf.ts";
import { halve, type Level, levelOf, type Raster } from "../raster.ts";

/** Things are told from the ground at a size at which the hole has no more pixels than this. */
const mostMissing = 12_000;
/** So far around a hole its ground is seen, by the root of its size, and at least so many pixels. */
const besideShare = 0.25;
const leastBeside = 6;
/** Colours are told apart in steps of this size. */
const colorStep = 16;
const colorSteps = 256 / colorStep;
/** Colours that take less of the ground beside the hole than this are noise. */
const leastShare = 0.003;
/** Edges of things stand out by so much from nearly all that goes on beside the hole. */
const nearlyAll = 0.98;
const standsOut = { times: 1.3, more: 2 };
const closeBy = 2;
/** What is smaller, by the hole's size, belongs to the ground, such as a leaf among others. */
const leastThing = 0.03;
/** With less to choose from, the same would be seen again and again. */
const leastLeft = 0.25;

/**
 * What lies nowhere right beside a hole must not come into it, such as a post, a bush or a pen
 * that lies nearby: people would wonder at the second one. Marks it in the hole (see `fillHole`).
 */
export function keepToOwnGround(picture: Raster, hole: Uint8Array): void {
	let level = levelOf(picture, hole);
	let scale = 1;
	for (; level.missing.length > mostMissing; scale *= 2) level = halve(level);
	const isThing = thingsNear(level);
	const isKnown = (_: unknown, at: number) => !level.hole[at];
	const known = isThing.filter(isKnown);
	const left = known.reduce((count, is) => count + 1 - is, 0);
	if (left < known.length * leastLeft) return;
	for (let at = 0; at < hole.length; at++) {
		const x = Math.floor((at % picture.width) / scale);
		const y = Math.floor(at / picture.width / scale);
		if (!hole[at] && isThing[y * level.width + x]) hole[at] = 2;
	}
}

function thingsNear(level: Level): Uint8Array {
	const { width, height, hole, missing } = level;
	const size = Math.sqrt(missing.length);
	const reach = Math.max(leastBeside, Math.round(size * besideShare));
	const isMissing = Float32Array.from(hole, (is) => +(is === 1));
	const near = boxBlur(isMissing, width, height, reach);
	const isBeside = (_: unknown, at: number) =>
		!hole[at] && (near[at] as number) > 1e-5;
	const contrast = contrastOf(level);
	const usual = contrast.filter(isBeside).sort();
	const most =
		(usual[Math.floor(usual.length * nearlyAll)] ?? 0) * standsOut.times +
		standsOut.more;
	const colors = colorsOf(level);
	const isOwn = similarTo(colors.filter(isBeside));
	const others = Float32Array.from(hole, (is, at) => {
		const isGround =
			isOwn[colors[at] as number] && (contrast[at] as number) <= most;
		return is || isGround ? 0 : 1;
	});
	const isThing = new Uint8Array(hole.length);
	const shares = boxBlur(others, width, height, closeBy);
	const touching = boxBlur(isMissing, width, height, 2 * closeBy);
	for (const { places } of partsOf({ width, height, shares }, 0.3)) {
		const isLarge = places.length > missing.length * leastThing;
		// Such as the horizon: it goes on in the hole.
		const goesOn = places.some((at) => (touching[at] as number) > 1e-5);
		if (isLarge && !goesOn) for (const at of places) isThing[at] = 1;
	}
	return isThing;
}

/** How much the light changes around each pixel. */
function contrastOf({ width, height, data, hole }: Level): Float32Array {
	const known = Float32Array.from(hole, (is) => +(is !== 1));
	const light = known.map((is, at) => {
		const [red = 0, green = 0, blue = 0] = data.subarray(at * 4, at * 4 + 3);
		return (is * (red + 2 * green + blue)) / 4;
	});
	const blur = (values: Float32Array) =>
		boxBlur(values, width, height, closeBy);
	const [shares, means, squares] = [
		blur(known),
		blur(light),
		blur(light.map((value) => value ** 2)),
	];
	return shares.map((share, at) => {
		const mean = (means[at] as number) / (share || 1);
		const square = (squares[at] as number) / (share || 1);
		return Math.sqrt(Math.max(0, square - mean ** 2));
	});
}

/** A number for each pixel's colour: those that are much the same have the same. */
const colorsOf = ({ data, hole }: Level): Uint16Array =>
	Uint16Array.from(hole, (_, at) =>
		[0, 1, 2].reduce(
			(color, part) =>
				color * colorSteps +
				Math.floor((data[at * 4 + part] as number) / colorStep),
			0,
		),
	);

/** Which colours are seen often enough, or lie next to one that is. */
function similarTo(colors: Uint16Array): Uint8Array {
	const times = new Uint32Array(colorSteps ** 3);
	for (const color of colors) (times[color] as number)++;
	const isSimilar = new Uint8Array(times.length);
	const around = [-1, 0, 1];
	for (const [color, count] of times.entries()) {
		if (count < Math.max(1, colors.length * leastShare)) continue;
		const parts = [colorSteps ** 2, colorSteps, 1].map(
			(unit) => Math.floor(color / unit) % colorSteps,
		);
		const [reds = [], greens = [], blues = []] = parts.map((part) =>
			around
				.map((by) => part + by)
				.filter((value) => value >= 0 && value < colorSteps),
		);
		for (const red of reds)
			for (const green of greens)
				for (const blue of blues)
					isSimilar[(red * colorSteps + green) * colorSteps + blue] = 1;
	}
	return isSimilar;
}
