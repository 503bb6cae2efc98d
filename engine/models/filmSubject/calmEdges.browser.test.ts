import { expect, test } from "vitest";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { CalmEdges } from "./calmEdges.ts";

const size = { width: 256, height: 256 };

const left = 80;

/** Somebody whose legs are there or not; the picture shows all of them. */
async function next(edges: CalmEdges, hasLegs: boolean): Promise<number> {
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
	return mask.alpha[170 * 256 + left + 30] as number;
}

test("keeps a part that is overlooked once, and lets one go that is gone", async () => {
	const edges = new CalmEdges();
	const legs = [];
	for (const hasLegs of [true, true, false, true, true, false, false, false])
		legs.push(await next(edges, hasLegs));
	expect(Math.min(...legs.slice(0, 5))).toBeGreaterThan(200);
	expect(legs.at(-1)).toBeLessThan(10);
});
