/*
 * Paints scenes pixel by pixel and checks what is taken for sky in them. The first goes through
 * all of `refinePixels` with a coarse mask that knows nothing of the small things, so these have
 * to be found by their colours. The second calls `thingsBeforeSky` directly, with a mask that is
 * sky everywhere, to look at the picture's sides.
 */
import { expect, test } from "vitest";
import { colorsOf } from "../colors.ts";
import { refinePixels } from "./refineMask.ts";
import { thingsBeforeSky } from "./thingsBeforeSky.ts";
import { unlikeSky } from "./unlikeSky.ts";

const [width, height] = [512, 384];
const horizon = 200;

const within = (
	x: number,
	y: number,
	left: number,
	top: number,
	side: number,
) => x >= left && x < left + side && y >= top && y < top + side;

/** A kite with a white field, a bird, a mast, a cloud and a dark one in a blue sky; surf in the sea below. */
function beach(x: number, y: number): number[] {
	// Has to come before the kite, which covers the same places and would hide it.
	if (within(x, y, 106, 66, 5)) return [170, 200, 235];
	if (within(x, y, 100, 60, 16)) return [30, 160, 60];
	if (within(x, y, 300, 40, 3)) return [40, 45, 60];
	if (x === 400 && y > 80 && y < horizon) return [70, 60, 60];
	if (y < horizon) {
		// Falls from 1 in the middle to 0 at the rim. The factor 1.6 below overshoots white near
		// the middle, where the clamped array cuts it to 255.
		const cloud = Math.max(0, 1 - Math.hypot((x - 230) / 60, (y - 110) / 25));
		const grain = ((x * 7 + y * 13 + x * y) % 5) - 2;
		const blue = [120 + y / 4, 165 + y / 5, 225];
		// In its middle this cloud is about as dark as the bird: roughly 33, 44, 56 against 40,
		// 45, 60. Darkness alone can't tell them apart, but the cloud darkens gradually and the
		// bird at once.
		const storm = Math.max(0, 1 - Math.hypot((x - 460) / 30, (y - 45) / 22));
		return blue.map(
			(part) =>
				(part + 1.6 * cloud * (245 - part)) * (1 - 0.75 * storm) + grain,
		);
	}
	if (within(x, y, 220, horizon + 14, 12)) return [180, 208, 226];
	return [40, 80, 95];
}

test("what stands out from a sky stays, and surf is none", () => {
	const data = new Uint8ClampedArray(width * height * 4).fill(255);
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++) data.set(beach(x, y), (y * width + x) * 4);
	const picture = { width, height, data };
	// The model sees no small things, and is not sure where the sea begins.
	const rough = { width: 128, height: 96 };
	// One place here is 4 pixels wide, so row 50 is the horizon at 200. The band of 0.4 reaches
	// down to pixel 215; the sea is checked inside it, at 206, and the surf below it, at 220.
	const shares = Float32Array.from(
		{ length: rough.width * rough.height },
		(_, at) => {
			const row = Math.floor(at / rough.width);
			return row < 50 ? 0.99 : row < 54 ? 0.4 : 0.01;
		},
	);
	const alpha = refinePixels(
		picture,
		colorsOf(picture),
		{ ...rough, shares },
		4,
		"sky",
	);
	const at = (x: number, y: number) => alpha[y * width + x] as number;
	const seen = {
		kite: at(103, 70),
		"its white field": at(108, 68),
		bird: at(301, 41),
		mast: at(400, 150),
		cloud: at(230, 110),
		"a cloud's edge": at(200, 110),
		"a dark cloud": at(460, 45),
		"its edge": at(447, 45),
		sky: at(350, 100),
		"sky at the horizon": at(350, horizon - 6),
		surf: at(226, horizon + 20),
		sea: at(100, horizon + 6),
	};
	// A share between the limits stays a number, so that a failure shows how far off it is.
	const isSky = Object.entries(seen).map(([name, share]) => [
		name,
		share > 225 ? "sky" : share < 60 ? "none" : share,
	]);
	expect(Object.fromEntries(isSky)).toEqual({
		kite: "none",
		"its white field": "none",
		bird: "none",
		mast: "none",
		cloud: "sky",
		"a cloud's edge": "sky",
		"a dark cloud": "sky",
		"its edge": "sky",
		sky: "sky",
		"sky at the horizon": "sky",
		surf: "none",
		sea: "none",
	});
});

test("a cable that hangs across the whole photo ends at its sides", () => {
	// The cable lies one row higher in the outer four columns. Were the sides filled in from
	// farther inside, they would show 0, 1, 1, 0 like the middle, and not 1, 1, 0, 0.
	const top = (x: number) => (x < 4 || x >= width - 4 ? 149 : 150);
	const isCable = (x: number, y: number) => y === top(x) || y === top(x) + 1;
	const data = new Uint8ClampedArray(width * height * 4).fill(255);
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++)
			data.set(
				isCable(x, y) ? [40, 40, 45] : [120, 165, 225 + ((x * 7 + y * 13) % 5)],
				(y * width + x) * 4,
			);
	const sky = new Float32Array(width * height).fill(1);
	const colors = colorsOf({ width, height, data });
	const things = thingsBeforeSky(colors, unlikeSky(colors, sky), sky, sky);
	const shown = [0, 2, 256, width - 1].map((x) =>
		[149, 150, 151, 152].map((y) =>
			Math.round(things[y * width + x] as number),
		),
	);
	expect(shown).toEqual([
		[1, 1, 0, 0],
		[1, 1, 0, 0],
		[0, 1, 1, 0],
		[1, 1, 0, 0],
	]);
});
