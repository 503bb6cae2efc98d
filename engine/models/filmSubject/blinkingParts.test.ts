import { expect, test } from "vitest";
import type { Colors } from "../../mask/colors.ts";
import { BlinkingParts } from "./blinkingParts.ts";

const size = { width: 160, height: 90 };

const paint = (of: (x: number, y: number) => number) =>
	Float32Array.from({ length: size.width * size.height }, (_, at) =>
		of(at % size.width, Math.floor(at / size.width)),
	);

/** How much comes and goes of somebody who walks; the picture always shows their legs. */
function mostOf(hasLegs: readonly boolean[], pace: number): number {
	const parts = new BlinkingParts();
	const changes = hasLegs.map((areSeen, picture) => {
		const left = 40 + pace * picture;
		const isBody = (x: number, y: number) =>
			x >= left && x < left + 24 && y > 8;
		const shade = (body: number, wall: number) =>
			paint((x, y) =>
				isBody(x, y) ? body + 0.003 * y : wall + 0.05 * Math.sin(x / 3),
			);
		const colors: Colors = {
			...size,
			red: shade(0.6, 0.2),
			green: shade(0.2, 0.3),
			blue: shade(0.1, 0.5),
		};
		const shares = paint((x, y) => +(isBody(x, y) && (areSeen || y < 50)));
		return parts.next(colors, { ...size, shares });
	});
	return Math.max(...changes);
}

test("tells legs that blink from legs that walk", () => {
	expect(mostOf([true, true, true, true], 0)).toBe(0);
	expect(mostOf([true, true, true, true], 6)).toBeLessThan(0.01);
	expect(mostOf([true, true, false, true], 0)).toBeGreaterThan(0.2);
	expect(mostOf([true, true, false, true], 6)).toBeGreaterThan(0.2);
});
