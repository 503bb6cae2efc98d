import { describe, expect, it } from "vitest";
import type { OverlayPlacement } from "../../../project/timelineItem.ts";
import { snapOverlayRotation } from "./overlayDrag.ts";
import { computeSnapGuides } from "./overlaySnapping.ts";

const canvas = { width: 1000, height: 500, others: [] };
const none = new Set<string>();

const box = (
	posX: number,
	posY: number,
	sizeW = 0.2,
	sizeH = 0.2,
	rotation = 0,
): OverlayPlacement => ({ posX, posY, sizeW, sizeH, rotation });

describe("moving", () => {
	it("jumps onto the middle within 2 pixels and holds it within 4", () => {
		const near = computeSnapGuides(box(0.4015, 0.1), canvas, none, false);
		expect(near.placement.posX).toBeCloseTo(0.4);
		expect(near.tags).toEqual(new Set(["x:0.50000000:c"]));
		const far = box(0.4035, 0.1);
		expect(computeSnapGuides(far, canvas, none, false).placement).toEqual(far);
		expect(
			computeSnapGuides(far, canvas, near.tags, false).placement.posX,
		).toBeCloseTo(0.4);
	});

	it("shows a guide from 8 pixels away", () => {
		const lines = (posX: number) =>
			computeSnapGuides(box(posX, 0.1), canvas, none, false).lines;
		expect(lines(0.4079)).toEqual([
			{ axis: "vertical", position: 0.5, ofCanvas: true },
		]);
		expect(lines(0.4081)).toEqual([]);
	});

	it("takes the nearest of several guides", () => {
		const others = [box(0.3015, 0.7, 0.05, 0.05)];
		const { placement, lines } = computeSnapGuides(
			box(0.3, 0.1, 0.398, 0.2),
			{ ...canvas, others },
			none,
			false,
		);
		// The centre is 1 pixel from the middle, the left edge 1.5 from the other one.
		expect(placement.posX).toBeCloseTo(0.301);
		expect(lines.map(({ ofCanvas }) => ofCanvas)).toEqual([true, false]);
	});

	it("goes by the edges that are seen when it is turned", () => {
		// 200 × 100 pixels, seen as 100 × 200.
		const turned = box(0.0009 - 0.05, 0.1, 0.2, 0.2, Math.PI / 2);
		const { placement } = computeSnapGuides(turned, canvas, none, false);
		expect(placement.posX).toBeCloseTo(-0.05);
	});
});

describe("sizing", () => {
	it("brings an edge onto a guide and leaves the centre", () => {
		const { placement } = computeSnapGuides(
			box(0.0015, 0.3, 0.3, 0.3),
			canvas,
			none,
			true,
		);
		expect(placement.posX).toBeCloseTo(0);
		expect(placement.sizeW).toBeCloseTo(0.303);
		expect(placement.sizeH).toBeCloseTo(0.303);
		expect(placement.posY + placement.sizeH / 2).toBeCloseTo(0.45);
	});

	it("lets the closer direction decide, the first one when they are equal", () => {
		const sized = (posX: number, posY: number) =>
			computeSnapGuides(box(posX, posY, 0.3, 0.3), canvas, none, true);
		expect(sized(0.0015, 0.002).placement.posY).toBeCloseTo(0);
		expect(sized(0.001, 0.002).placement.posX).toBeCloseTo(0);
	});
});

it("turns onto right angles from 12 degrees away", () => {
	const degrees = (angle: number) => (angle * Math.PI) / 180;
	expect(snapOverlayRotation(degrees(80))).toEqual([degrees(90), true]);
	expect(snapOverlayRotation(degrees(77))).toEqual([degrees(77), false]);
	expect(snapOverlayRotation(degrees(-175))).toEqual([degrees(-180), true]);
});
