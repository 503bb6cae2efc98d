import { expect, test } from "vitest";
import type { RoughMask } from "../../mask/roughMask.ts";
import { agreedSky } from "./agreedSky.ts";

const mask = (
	side: number,
	shareAt: (x: number, y: number) => number,
): RoughMask => ({
	width: side,
	height: side,
	shares: Float32Array.from({ length: side ** 2 }, (_, at) =>
		shareAt(((at % side) + 0.5) / side, Math.floor(at / side + 0.5) / side),
	),
});

test("the sky reaches up to a cable and below an arch, and water that looks like it stays", () => {
	const isCable = (x: number) => Math.abs(x - 0.5) < 0.005;
	const isPond = (x: number, y: number) => y > 0.8 && x > 0.7 && x < 0.8;
	const isSurf = (x: number, y: number) => y > 0.8 && x > 0.2 && x < 0.3;
	const isArch = (x: number, y: number) =>
		y > 0.52 && y < 0.6 && x > 0.7 && x < 0.8;
	const outline = mask(256, (x, y) =>
		(y < 0.5 && !isCable(x)) || isPond(x, y) || isSurf(x, y) || isArch(x, y)
			? 0.98
			: 0.01,
	);
	// Cells are too large for a cable: all around it seems to be none.
	const likely = mask(64, (x, y) =>
		(y < 0.5 && Math.abs(x - 0.5) > 0.02) || isSurf(x, y) || isArch(x, y)
			? 0.99
			: isPond(x, y)
				? 0.5
				: 0.004,
	);
	const { shares } = agreedSky(outline, likely);
	const at = (x: number, y: number) =>
		shares[Math.floor(y * 256) * 256 + Math.floor(x * 256)] as number;
	expect(at(0.2, 0.2)).toBeGreaterThan(0.95);
	expect(at(0.485, 0.2)).toBeGreaterThan(0.95);
	expect(at(0.5, 0.2)).toBeLessThan(0.05);
	expect(at(0.75, 0.56)).toBeGreaterThan(0.95);
	expect(at(0.75, 0.9)).toBe(0);
	expect(at(0.25, 0.9)).toBe(0);
	expect(at(0.2, 0.7)).toBeLessThan(0.05);
});
