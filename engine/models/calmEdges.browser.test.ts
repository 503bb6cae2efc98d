import { expect, test } from "vitest";
import { readableCanvas } from "../media/readableCanvas.ts";
import { CalmEdges } from "./calmEdges.ts";

const size = { width: 256, height: 256 };

/** Somebody whose legs are there or not, at a place across; the picture shows all of them. */
async function next(edges: CalmEdges, hasLegs: boolean, left: number) {
	const { canvas, context } = readableCanvas(size);
	context.fillStyle = "#247";
	context.fillRect(0, 0, 256, 256);
	context.fillStyle = "#fc8";
	context.fillRect(left, 20, 60, 200);
	const alpha = Uint8Array.from({ length: 256 * 256 }, (_, at) => {
		const [x, y] = [at % 256, at >> 8];
		const isThere = x >= left && x < left + 60 && y > 20 && y < 220;
		return isThere && (hasLegs || y < 120) ? 255 : 0;
	});
	const mask = { ...size, alpha };
	edges.calm(await createImageBitmap(canvas), mask, 0.85);
	const legs = mask.alpha[170 * 256 + left + 30] as number;
	return { legs, isUnsteady: edges.unsteady > 0.1 };
}

test("keeps a part that is overlooked once, and lets one go that is gone, but says so", async () => {
	const edges = new CalmEdges();
	const seen = [];
	for (const hasLegs of [true, true, false, true, true, false, false, false])
		seen.push(await next(edges, hasLegs, 80));
	expect(Math.min(...seen.slice(0, 5).map(({ legs }) => legs))).toBeGreaterThan(
		200,
	);
	expect(seen.slice(0, 6).some(({ isUnsteady }) => isUnsteady)).toBe(false);
	expect(seen.at(-1)?.legs).toBeLessThan(10);
	expect(seen.slice(6).some(({ isUnsteady }) => isUnsteady)).toBe(true);
});

test("finds nothing wrong with somebody who moves", async () => {
	const edges = new CalmEdges();
	for (let left = 0; left < 180; left += 20)
		expect((await next(edges, true, left)).isUnsteady).toBe(false);
});
