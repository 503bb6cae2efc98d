import type { Tensor } from "onnxruntime-web/wasm";
import { shared, sizeOf } from "../../mask/parts/areas.ts";
import type { Area } from "../../render/placement.ts";
import { loadRuntime, type Models, type OnLoading } from "../models.ts";
import { colorPlanes } from "../pictures/colorPlanes.ts";
import { drawnSize } from "../pictures/drawnSize.ts";
import type { Picture } from "../pictures/modelPicture.ts";

/** A person, an animal or a thing of one of the kinds that the model has learned. */
export interface NamedThing {
	kind: number;
	/** From 0 to 1. */
	likelihood: number;
	/** In fractions of the picture. */
	area: Area;
}

export const person = 0;

const modelSide = 416;
const kindCount = 80;
/** How the model tells the way to each side of a thing: how likely it is each number of steps. */
const distanceSteps = 11;
const leastLikelihood = 0.35;
/** Two that share so much of what either covers are one. */
const sameThingOverlap = 0.6;

/**
 * Everybody and everything that has a name, the likeliest first. The model sees the picture in
 * its full size or smaller.
 */
export async function findThings(
	picture: Picture,
	models: Models,
	onLoading?: OnLoading,
	size = 1,
): Promise<NamedThing[]> {
	const [model] = await models.open(["onnxKinds"], onLoading);
	const { Tensor } = await loadRuntime();
	const seen = drawnSize(picture, size * modelSide);
	const planes = blueFirst(colorPlanes(picture, seen, modelSide));
	const answers = await model.run({
		picture: new Tensor("float32", planes, [1, 3, modelSide, modelSide]),
	});
	const found = Object.values(answers)
		.flatMap((answer) => thingsIn(answer as Tensor))
		.sort((a, b) => b.likelihood - a.likelihood);
	const things: NamedThing[] = [];
	for (const { area, ...thing } of found) {
		const inPicture = within(area, seen);
		if (
			things.every((other) => overlap(other.area, inPicture) < sameThingOverlap)
		)
			things.push({ ...thing, area: inPicture });
	}
	return things;
}

function blueFirst(planes: Float32Array): Float32Array {
	const size = planes.length / 3;
	const red = planes.slice(0, size);
	planes.copyWithin(0, 2 * size);
	planes.set(red, 2 * size);
	return planes;
}

/** What one of the model's grids has found, in its own pixels. */
function thingsIn({ dims, data }: Tensor): NamedThing[] {
	const [, , rows, columns] = dims as [number, number, number, number];
	const places = rows * columns;
	const values = data as Float32Array;
	const step = modelSide / rows;
	const found: NamedThing[] = [];
	for (let at = 0; at < places; at++) {
		let kind = 0;
		for (let each = 1; each < kindCount; each++)
			if (
				(values[each * places + at] as number) >
				(values[kind * places + at] as number)
			)
				kind = each;
		const value = values[kind * places + at] as number;
		const likelihood = 1 / (1 + Math.exp(-value));
		if (likelihood < leastLikelihood) continue;
		const [left, top, right, bottom] = [0, 1, 2, 3].map(
			(way) =>
				step * distance(values, places, at, kindCount + way * distanceSteps),
		) as [number, number, number, number];
		const x = ((at % columns) + 0.5) * step;
		const y = (Math.floor(at / columns) + 0.5) * step;
		const area = {
			left: x - left,
			top: y - top,
			width: left + right,
			height: top + bottom,
		};
		found.push({ kind, likelihood, area });
	}
	return found;
}

function distance(
	values: Float32Array,
	places: number,
	at: number,
	first: number,
): number {
	let [sum, all] = [0, 0];
	for (let step = 0; step < distanceSteps; step++) {
		const share = Math.exp(values[(first + step) * places + at] as number);
		sum += step * share;
		all += share;
	}
	return sum / all;
}

/** The part of an area that is in the picture, in fractions of it. */
function within(
	{ left, top, width, height }: Area,
	size: { width: number; height: number },
): Area {
	const inside = (value: number, most: number) =>
		Math.min(most, Math.max(0, value)) / most;
	const from = { x: inside(left, size.width), y: inside(top, size.height) };
	return {
		left: from.x,
		top: from.y,
		width: inside(left + width, size.width) - from.x,
		height: inside(top + height, size.height) - from.y,
	};
}

/** The share of all that either covers which both do. */
export function overlap(one: Area, other: Area): number {
	const both = shared(one, other);
	return both / (sizeOf(one) + sizeOf(other) - both);
}
