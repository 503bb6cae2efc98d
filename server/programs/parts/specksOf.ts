import type { Raster } from "../../../engine/fill/raster.ts";

/** Specks are no larger than this share of the print's longer side. */
const largest = 0.006;
/** So far around them, in pixels, nothing else is seen: the ground differs by less, of 255. */
const around = 4;
const calm = 7;
/** They differ from it by more, and by so many times what it differs by itself. */
const leastContrast = 9;
const clearly = 3;
/** Where more of the ground than this is like a speck, it is a piece of something longer. */
const mostAlike = 0.02;
/** Stars and lamps stand before what is as dark as this. */
const night = 130;
/** On skin and whatever is as warm, dark ones may be moles. */
const warm = 15;
/** With fewer of them, a print is as good as new: they may be birds, or anything. */
const fewest = 6;

/**
 * Which of these parts of a print are dust: small, and alone on calm ground. Eyes, buttons and
 * leaves always have something beside them.
 */
export function specksOf(
	parts: readonly number[][],
	picture: Raster,
): number[][] {
	const specks = parts.filter((part) => isSpeck(part, picture));
	return specks.length < fewest ? [] : specks;
}

function isSpeck(part: readonly number[], { width, height, data }: Raster) {
	const columns = part.map((at) => at % width);
	const rows = part.map((at) => Math.floor(at / width));
	const [left, right] = [Math.min(...columns), Math.max(...columns)];
	const [top, bottom] = [Math.min(...rows), Math.max(...rows)];
	const most = largest * Math.max(width, height);
	if (right - left >= most || bottom - top >= most) return false;
	// Their edges are soft.
	const ground: number[] = [];
	for (let y = top - 2 - around; y <= bottom + 2 + around; y++)
		for (let x = left - 2 - around; x <= right + 2 + around; x++) {
			if (x < 0 || y < 0 || x >= width || y >= height) return false;
			const isBeside =
				x < left - 2 || x > right + 2 || y < top - 2 || y > bottom + 2;
			if (isBeside) ground.push(y * width + x);
		}
	const meanOf = (places: readonly number[], color: number) =>
		places.reduce((sum, at) => sum + (data[at * 4 + color] as number), 0) /
		places.length;
	const [red, green, blue] = [0, 1, 2].map((color) =>
		meanOf(ground, color),
	) as [number, number, number];
	const differs =
		ground.reduce(
			(sum, at) => sum + Math.abs((data[at * 4 + 1] as number) - green),
			0,
		) / ground.length;
	if (differs > calm) return false;
	const lighter = meanOf(part, 1) - green;
	if (Math.abs(lighter) < Math.max(leastContrast, clearly * differs))
		return false;
	const alike = ground.filter(
		(at) =>
			Math.abs((data[at * 4 + 1] as number) - green) > Math.abs(lighter) / 2,
	);
	if (alike.length > mostAlike * ground.length) return false;
	return lighter > 0 ? green > night : red - blue < warm;
}
