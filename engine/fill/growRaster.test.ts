/*
 * Grows small computed pictures and checks what appears beyond their sides. Each test puts a photo
 * inside a larger, otherwise empty buffer, lets `growRaster` change that buffer in place, and then
 * reads the new margins. The first two tests go through `grown`, which also checks that the photo
 * itself stayed as it was and names colours instead of comparing them exactly. The others measure
 * ranges, slopes and grain, as smooth light has no few colours to name.
 */
import { expect, test } from "vitest";
import { growRaster, type Margins } from "./growRaster.ts";

type Color = readonly [red: number, green: number, blue: number];

const sky = [90, 150, 220] as const;
const meadow = [70, 130, 40] as const;
const coat = [230, 30, 30] as const;

/** A photo that grows: what it shows by its own places. Gives a look at the new picture. */
function grown(
	[width, height]: readonly [number, number],
	margins: Margins,
	colorAt: (x: number, y: number) => Color,
	isApart: (x: number, y: number) => boolean = () => false,
) {
	const { top, right, bottom, left } = margins;
	const [across, down] = [width + left + right, height + top + bottom];
	const data = new Uint8ClampedArray(across * down * 4);
	const apart = new Uint8Array(across * down);
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++) {
			const at = (y + top) * across + x + left;
			// As in any photo, no two pixels are the same.
			const grain = (x * 7 + y * 13) % 5;
			data.set([...colorAt(x, y).map((value) => value + grain), 255], at * 4);
			if (isApart(x, y)) apart[at] = 2;
		}
	// A copy, not a view: `growRaster` writes into `data` itself, and a view would change with it.
	const before = data.slice();
	growRaster({ width: across, height: down, data }, margins, apart);
	const colorIn = (picture: Uint8ClampedArray, x: number, y: number) => {
		const at = ((y + top) * across + x + left) * 4;
		return [...picture.subarray(at, at + 4)];
	};
	for (let y = 0; y < height; y += 3)
		for (let x = 0; x < width; x += 3)
			expect(colorIn(data, x, y)).toEqual(colorIn(before, x, y));
	// Places count from the photo's corner, so those beyond its left or top side are negative:
	// with margins of 30 and 40, (-25, -35) is column 5 of row 5 in the new picture.
	return (x: number, y: number) => {
		const [red = 0, green = 0, blue = 0, opacity] = colorIn(data, x, y);
		expect(opacity).toBe(255);
		const distance = (color: Color) =>
			Math.abs(color[0] - red) +
			Math.abs(color[1] - green) +
			Math.abs(color[2] - blue);
		const known = { sky, meadow, coat };
		// Grain adds at most 3 * 4 = 12 to the distance, while sky and meadow are 220 apart, so 40
		// can't confuse them. A mixture that is near to none gives undefined, which fails the
		// comparisons below.
		return Object.entries(known).find(([, color]) => distance(color) < 40)?.[0];
	};
}

test("a landscape goes on on all sides, and stays as it was in the middle", () => {
	const margins = { top: 40, right: 30, bottom: 40, left: 30 };
	const at = grown([120, 90], margins, (_, y) => (y < 45 ? sky : meadow));
	const around = [
		...[at(-25, -35), at(60, -35), at(145, 20), at(-20, 30)],
		...[at(-25, 60), at(145, 70), at(60, 125), at(140, 125)],
	];
	expect(around).toEqual([
		...["sky", "sky", "sky", "sky"],
		...["meadow", "meadow", "meadow", "meadow"],
	]);
});

test("nobody stands there twice", () => {
	// The coat lies within the 2.2 * 40 = 88 columns nearest to the right side, from which that
	// side is filled. Only `isCoat`, passed on as `apart`, marks it as not to be copied.
	const isCoat = (x: number, y: number) => x > 70 && x < 100 && y > 20;
	const margins = { top: 0, right: 40, bottom: 0, left: 0 };
	const at = grown(
		[120, 90],
		margins,
		(x, y) => (isCoat(x, y) ? coat : meadow),
		isCoat,
	);
	// Column and row repeat together only after 360 steps, so these are 300 different places, in
	// each of the 40 new columns and each of the 90 rows.
	const beyond = Array.from({ length: 300 }, (_, each) =>
		at(120 + (each % 40), (each * 7) % 90),
	);
	expect(new Set(beyond)).toEqual(new Set(["meadow"]));
});

test("a soft sky goes on within its own colours", () => {
	const [width, height, margin] = [120, 90, 40];
	const across = width + 2 * margin;
	const data = new Uint8ClampedArray(across * (height + 2 * margin) * 4);
	const least = [255, 255, 255];
	const most = [0, 0, 0];
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++) {
			const cloud =
				30 * Math.sin(x / 9 + Math.sin(y / 7)) * Math.sin(y / 11 + x / 31);
			const color = [90 + cloud + y, 120 + cloud + y / 2, 190 + cloud / 2];
			data.set([...color, 255], ((y + margin) * across + x + margin) * 4);
			for (const [part, value] of color.entries()) {
				least[part] = Math.min(value, least[part] as number);
				most[part] = Math.max(value, most[part] as number);
			}
		}
	const margins = { top: margin, right: margin, bottom: margin, left: margin };
	growRaster({ width: across, height: height + 2 * margin, data }, margins);
	// The whole picture is searched, the photo's part included. A pixel that was left transparent
	// counts as foreign, too.
	const foreign = data.filter((value, at) => {
		const part = at % 4;
		if (part === 3) return value < 255;
		return (
			value < (least[part] as number) - 12 ||
			value > (most[part] as number) + 12
		);
	});
	// Of 200 * 170 * 4 = 136000 values, fewer than 680 may lie outside the range.
	expect(foreign.length / data.length).toBeLessThan(0.005);
});

test("a sky that grows darker goes on to do so, without a seam", () => {
	const [width, height, top] = [160, 120, 120];
	const data = new Uint8ClampedArray(width * (top + height) * 4);
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++) {
			// Corners are darker, too.
			const light = 90 + y / 2 - ((x - width / 2) / 12) ** 2;
			const color = [light, light + 20, light + 60];
			const grain = (x * 7 + y * 13) % 3;
			data.set(
				[...color.map((value) => value + grain), 255],
				((y + top) * width + x) * 4,
			);
		}
	const margins = { top, right: 0, bottom: 0, left: 0 };
	growRaster({ width, height: height + top, data }, margins);
	const lightAt = (from: number, left: number) => {
		let sum = 0;
		for (let y = from; y < from + 8; y++)
			for (let x = left; x < left + 20; x++)
				sum += (data[(y * width + x) * 4] as number) / 160;
		return sum;
	};
	for (const left of [0, 70, 140]) {
		// One block lies just above the seam, two below it. In the photo light grows by 0.5 a row,
		// so by about 4 from block to block; the step across the seam must be much the same.
		const [above, edge, below] = [top - 8, top, top + 8].map((from) =>
			lightAt(from, left),
		) as [number, number, number];
		expect(edge - above).toBeGreaterThan(1);
		expect(Math.abs(edge - above - (below - edge))).toBeLessThan(2.5);
		// At the photo's own pace the top would be about 60 darker. Only 10 are asked for, so the
		// slope may flatten on its way.
		expect(lightAt(0, left)).toBeLessThan(edge - 10);
	}
});

test("a blurred background goes on with its light and grain, and without what stands before it", () => {
	const [width, height, left] = [160, 120, 110];
	const across = width + left;
	const data = new Uint8ClampedArray(across * height * 4);
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++) {
			// No `apart` is passed below, so nothing tells `growRaster` about this dark spot,
			// although it lies in the part from which the left side is filled.
			const isSpot = Math.hypot(x - 45, y - 60) < 9;
			const light = isSpot ? 20 : 140 - x / 4 + 20 * Math.sin(y / 40);
			const grain = (x * 7 + y * 13) % 5;
			data.set(
				[light + grain, light + grain, 90, 255],
				(y * across + x + left) * 4,
			);
		}
	growRaster(
		{ width: across, height, data },
		{ top: 0, right: 0, bottom: 0, left },
	);
	const redAt = (x: number, y: number) => data[(y * across + x) * 4] as number;
	for (let y = 10; y < height - 10; y += 10) {
		const mean = (from: number) => {
			let sum = 0;
			for (let x = from; x < from + 10; x++) sum += redAt(x, y) / 10;
			return sum;
		};
		// The windows start 15 pixels apart: the first is all new, the second lies across the
		// seam, the third is all photo. Light falls by 15 / 4 = 3.75 from one to the next in the
		// photo.
		const [before, edge, after] = [left - 20, left - 5, left + 10].map(
			mean,
		) as [number, number, number];
		expect(Math.abs(before - edge - (edge - after))).toBeLessThan(3);
		const beyond = Array.from({ length: left }, (_, x) => redAt(x, y));
		// The background is at least 140 at the photo's left side and grows lighter outwards,
		// while the spot is at most 24, so a copy of it would show here.
		expect(Math.min(...beyond)).toBeGreaterThan(110);
		const changes = beyond.slice(1).map((value, x) => value - redAt(x, y));
		// A bare slope of a quarter per pixel changes by no more than 1 once rounded; larger
		// changes mean that there is grain.
		expect(Math.max(...changes.map(Math.abs))).toBeGreaterThan(1);
	}
});
