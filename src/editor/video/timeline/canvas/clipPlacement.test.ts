import { describe, expect, it } from "vitest";
import {
	identityTransform,
	newTimelineItem,
} from "../../../../project/timelineItem.ts";
import {
	type ClipGuide,
	clipSpace,
	croppedSourceAspect,
	fitOrFillTarget,
	type Motion,
	placeClip,
} from "./clipPlacement.ts";

const none = new Set<ClipGuide>();
const wide = clipSpace(1600, 900, 16 / 9);
const upright = clipSpace(1600, 900, 9 / 16);
const degrees = (angle: number) => (angle * Math.PI) / 180;

function place(
	motion: Partial<Motion>,
	{ start = {}, space = wide, held = none } = {},
) {
	const { transform, guides } = placeClip(
		{ ...identityTransform, ...start },
		{ x: 0, y: 0, from: { x: 0, y: 0 }, ...motion },
		space,
		held,
	);
	return { ...transform, guides: [...guides] };
}

describe("one finger", () => {
	it("snaps to the middle from 5 pixels, and holds it up to 14", () => {
		const start = { scale: 0.5 };
		const near = place({ x: 4.9, y: 100 }, { start });
		expect(near).toMatchObject({ positionX: 0, guides: ["centerX"] });
		expect(place({ x: 5.1, y: 100 }, { start }).guides).toEqual([]);
		const held = new Set<ClipGuide>(["centerX"]);
		expect(place({ x: 13.9, y: 100 }, { start, held }).positionX).toBe(0);
		expect(place({ x: 14.1, y: 100 }, { start, held }).positionX).not.toBe(0);
	});

	it("brings the clip's edges onto those of the canvas", () => {
		const start = { scale: 0.5 };
		expect(place({ x: -403, y: 223 }, { start })).toMatchObject({
			positionX: -0.25,
			positionY: 0.25,
			guides: ["leftEdge", "bottomEdge"],
		});
		const turned = { ...start, rotation: degrees(30) };
		expect(place({ x: -403, y: 223 }, { start: turned }).guides).toEqual([]);
	});

	it("goes by the edges that are seen when the clip lies on its side", () => {
		// A wide clip at half its size is 450 pixels wide when it stands upright.
		const start = { scale: 0.5, rotation: degrees(90) };
		const { positionX, guides } = place({ x: -573, y: 40 }, { start });
		expect(guides).toEqual(["leftEdge"]);
		expect(positionX * 1600).toBeCloseTo(225 - 800);
	});
});

describe("two fingers", () => {
	it("zoom around themselves, from a quarter to ten times", () => {
		const from = { x: 400, y: 90 };
		const zoomed = place({ from, pinch: { scale: 2, turn: 0 } });
		expect(zoomed).toMatchObject({
			scale: 2,
			positionX: -0.25,
			positionY: -0.1,
		});
		expect(place({ pinch: { scale: 12, turn: 0 } }).scale).toBe(10);
		expect(place({ pinch: { scale: 0.1, turn: 0 } }).scale).toBe(0.25);
	});

	it("stop where an edge meets the canvas", () => {
		const sized = place({ pinch: { scale: 0.997, turn: 0 } });
		expect(sized.scale).toBe(1);
		expect(sized.guides).toEqual([
			"centerX",
			"centerY",
			"leftEdge",
			"rightEdge",
			"topEdge",
			"bottomEdge",
		]);
		const shifted = place(
			{ x: 20, from: { x: -420, y: 90 }, pinch: { scale: 0.497, turn: 0 } },
			{ start: { positionX: -0.2625, positionY: 0.1, scale: 1 } },
		);
		expect(shifted.guides).toEqual(["leftEdge"]);
		expect(shifted.positionX - shifted.scale / 2).toBeCloseTo(-0.5);
	});

	it("turn, and snap to right angles", () => {
		const turned = (angle: number) =>
			place({ pinch: { scale: 0.6, turn: degrees(angle) } }).rotation;
		expect(turned(87)).toBe(degrees(90));
		expect(turned(84)).toBe(degrees(84));
	});
});

it.each([
	["fills the canvas", upright, [1, 0], [(16 / 9) ** 2, 0]],
	["goes back to fitting in", upright, [(16 / 9) ** 2, 0], [1, 0]],
	["stays where it fills the canvas by itself", wide, [1, 0], [1, 0]],
	["fills it as it was turned", wide, [9 / 16, 90], [16 / 9, 90]],
	["fits in as it was turned", wide, [16 / 9, -90], [9 / 16, -90]],
	["no longer leans", wide, [1.2, 30], [1, 0]],
] as const)(
	"a clip that is tapped twice %s",
	(_, space, [scale, angle], [toScale, toAngle]) => {
		const from = { ...identityTransform, scale, rotation: degrees(angle) };
		expect(fitOrFillTarget(from, space)).toMatchObject({
			scale: expect.closeTo(toScale),
			rotation: expect.closeTo(degrees(toAngle)),
		});
	},
);

it("knows the shape that a crop leaves", () => {
	const clip = newTimelineItem({
		clipId: "clip_0",
		label: "",
		startSec: 0,
		durationSec: 1,
		fps: 30,
		sourceWidth: 1600,
		sourceHeight: 900,
		canvasTransform: { ...identityTransform, cropLeft: 0.5 },
	});
	expect(croppedSourceAspect(clip)).toBeCloseTo(8 / 9);
	expect(croppedSourceAspect({ ...clip, sourceWidth: 0 })).toBe(0);
});
