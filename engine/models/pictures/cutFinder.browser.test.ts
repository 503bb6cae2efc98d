/*
 * One CutFinder is shown a short film of drawn stages, and the names of those it calls a cut are
 * collected. Each picture is judged against the one before it, so the order of the entries decides
 * what is tested.
 */
import { expect, test } from "vitest";
import { CutFinder } from "./cutFinder.ts";

interface Stage {
	/** How far all is moved to the right. */
	moved?: number;
	brightness?: number;
	/** How wide the black bars at both sides are. */
	bars?: number;
	wall?: string;
}

/** Lights on a dark stage. */
function stage(
	lights: readonly number[],
	{ moved = 0, brightness = 40, bars = 0, wall = "#000" }: Stage = {},
) {
	const context = new OffscreenCanvas(320, 180).getContext(
		"2d",
	) as OffscreenCanvasRenderingContext2D;
	context.fillStyle = wall;
	context.fillRect(0, 0, 320, 180);
	context.fillStyle = `rgb(${brightness} ${brightness} ${brightness})`;
	for (const at of lights) context.fillRect(at + moved, 30, 60, 120);
	// Bars are drawn last, so that they cover lights reaching into them.
	context.fillStyle = "#000";
	context.fillRect(0, 0, bars, 180);
	context.fillRect(320 - bars, 0, bars, 180);
	return createImageBitmap(context.canvas);
}

const barred = { bars: 90, wall: "#999" };

test("notices a hard cut between dark pictures and between bars, but no quick camera, no flash and nothing in the dark", async () => {
	// Compared pictures are a tenth as wide: from 15 to 45 the lights move 3 of their pixels, just
	// the farthest shift that is tried.
	const pictures = {
		first: stage([20, 200]),
		panned: stage([20, 200], { moved: 15 }),
		pannedOn: stage([20, 200], { moved: 45 }),
		flash: stage([20, 200], { moved: 45, brightness: 120 }),
		cut: stage([120]),
		still: stage([120]),
		dark: stage([]),
		darkStill: stage([]),
		barred: stage([100], barred),
		barredStill: stage([100], { ...barred, moved: 8 }),
		barredCut: stage([170], barred),
	};
	const cuts = new CutFinder();
	const found: string[] = [];
	for (const [name, picture] of Object.entries(pictures))
		if (cuts.isCut(await picture)) found.push(name);
	// Lights going out count as a cut, but two black pictures differ by 1 - 50 / 50 = 0.
	expect(found).toEqual(["cut", "dark", "barred", "barredCut"]);
});
