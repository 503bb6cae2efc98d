/*
 * Checks when an edit to a clip also reshapes the film's canvas, and how boxes and transforms
 * adapt. The tests vary one shared film by clip count, canvas shape or track, and feed one edit's
 * result into the next where the earlier state matters.
 */
import { expect, test } from "vitest";
import {
	emptyProject,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import { newTimelineItem } from "../../../../project/timelineItem.ts";
import { cropClip, mirrorClip, turnClip } from "./reshapeClip.ts";

const clip = newTimelineItem({
	clipId: "clip_0",
	label: "",
	startSec: 0,
	durationSec: 2,
	fps: 25,
	sourceWidth: 1920,
	sourceHeight: 1080,
});
/**
 * The canvas has exactly the clip's shape; cropClip resizes it only if both aspects differ by less
 * than 0.02.
 */
const film: ProjectState = {
	...emptyProject,
	canvasWidth: 1920,
	canvasHeight: 1080,
	videoClips: [clip],
};
const rightHalf = { left: 0.5, top: 0, right: 1, bottom: 1 };
const canvas = ({ canvasWidth, canvasHeight }: ProjectState) => [
	canvasWidth,
	canvasHeight,
];

test("a film of one clip follows its crop and keeps the shape of its stickers, any other film keeps its format", () => {
	const half = cropClip(film, "clip_0", rightHalf);
	expect(canvas(half)).toEqual([960, 1080]);
	// Crops are fractions of the whole source, not of what is left: 0.25 × 1920 = 480.
	const quarter = cropClip(half, "clip_0", { ...rightHalf, right: 0.75 });
	expect(canvas(quarter)).toEqual([480, 1080]);
	expect(
		canvas(cropClip(quarter, "clip_0", { ...rightHalf, left: 0 })),
	).toEqual([1920, 1080]);
	// Boxes are fractions of the canvas: at half the width, height 0.2 becomes 0.1 around the same
	// middle, 0.5.
	const box = { posX: 0.4, posY: 0.4, sizeW: 0.2, sizeH: 0.2, rotation: 0 };
	const sticker = { ...clip, clipId: "sticker", box };
	const stuck = cropClip(
		{ ...film, textClips: [sticker] },
		"clip_0",
		rightHalf,
	);
	const { posY, sizeH } = stuck.textClips[0]?.box ?? {};
	// A square is a square in the upright film, too.
	expect([posY, sizeH]).toEqual([expect.closeTo(0.45), expect.closeTo(0.1)]);
	const two = { ...film, videoClips: [clip, { ...clip, clipId: "clip_1" }] };
	expect(canvas(cropClip(two, "clip_0", rightHalf))).toEqual([1920, 1080]);
	const upright = { ...film, canvasWidth: 1080, canvasHeight: 1920 };
	expect(canvas(cropClip(upright, "clip_0", rightHalf))).toEqual([1080, 1920]);
});

test("what is left of an overlay stays in its middle and on the canvas", () => {
	const box = { posX: 0.4, posY: 0.4, sizeW: 0.2, sizeH: 0.2, rotation: 0 };
	const overlays = {
		...film,
		videoOverlayClips: [{ ...clip, clipId: "o", box }],
	};
	const boxOf = (right: number) =>
		cropClip(overlays, "o", { left: 0, top: 0, right, bottom: 1 })
			.videoOverlayClips[0]?.box;
	// The shape relative to the canvas is 0.5, so a width of 0.2 needs a height of 0.4.
	expect(boxOf(0.5)).toEqual({
		posX: 0.4,
		posY: expect.closeTo(0.3),
		sizeW: 0.2,
		sizeH: expect.closeTo(0.4),
		rotation: 0,
	});
	// At shape 0.1 the old width would need a height of 2, so the width shrinks to 0.1.
	expect(boxOf(0.1)).toMatchObject({
		posX: expect.closeTo(0.45),
		sizeW: expect.closeTo(0.1),
		posY: expect.closeTo(0),
		sizeH: expect.closeTo(1),
	});
	expect(cropClip(overlays, "o", rightHalf).canvasWidth).toBe(1920);
});

test("a turned clip is fitted into the canvas, also when it is mirrored", () => {
	const turned = turnClip(film, "clip_0", 90).videoClips[0]?.canvasTransform;
	expect(turned?.rotation).toBeCloseTo(Math.PI / 2);
	// Upright, the 1920 wide picture must fit a height of 1080: 1080 / 1920.
	expect(turned?.scale).toBeCloseTo(0.5625);
	const upright = { ...film, canvasWidth: 1080, canvasHeight: 1920 };
	// Here the picture lies 1080 wide before the turn and can grow until it is 1920 high.
	expect(
		turnClip(upright, "clip_0", 90).videoClips[0]?.canvasTransform.scale,
	).toBeCloseTo(16 / 9);
	const mirrored = mirrorClip(turnClip(film, "clip_0", 90), "clip_0");
	expect(mirrored.videoClips[0]?.canvasTransform).toMatchObject({
		mirrored: true,
		rotation: -Math.PI / 2,
	});
});
