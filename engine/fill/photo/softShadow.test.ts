import { expect, test } from "vitest";
import { softShadowOf } from "./softShadow.ts";

const [width, height] = [120, 80];
const at = (x: number, y: number) => y * width + x;
const isThing = (x: number, y: number) => Math.hypot(x - 60, y - 40) < 10;
const isShadow = (x: number, y: number) =>
	Math.hypot(x - 64, y - 44) < 10 && !isThing(x, y);

/** A disc with a faint shadow on a table that is darker towards one side, and more or less rough. */
function shadowFound(roughness: number) {
	const data = new Uint8ClampedArray(4 * width * height).fill(255);
	const alpha = new Uint8Array(width * height);
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++) {
			const table =
				140 + x / 4 + roughness * (((x >> 2) * 7 + (y >> 2) * 13) % 5);
			const light = table * (isShadow(x, y) ? 0.88 : 1);
			data.fill(isThing(x, y) ? 250 : light, 4 * at(x, y), 4 * at(x, y) + 3);
			if (isThing(x, y)) alpha[at(x, y)] = 255;
		}
	const thing = { width, height, alpha };
	const found = softShadowOf({ width, height, data }, thing, thing).alpha;
	let [inside, outside, all] = [0, 0, 0];
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++) {
			const is = found[at(x, y)] ? 1 : 0;
			if (isShadow(x, y)) [inside, all] = [inside + is, all + 1];
			else if (Math.hypot(x - 62, y - 42) > 18) outside += is;
		}
	return { share: inside / all, outside };
}

test("finds a faint shadow that would stay as a ring, and nothing farther away", () => {
	const { share, outside } = shadowFound(0.5);
	expect(share).toBeGreaterThan(0.95);
	expect(outside).toBe(0);
});

test("takes no part of rough ground, where nobody sees it", () => {
	expect(shadowFound(40).share).toBe(0);
});
