/*
 * Checks that a finger's motion over the whole film shifts the crop of a picture lying over it.
 * Each case builds the same item, lets `frameOf` turn the motion into the frame's own terms and
 * hands that to `movedCrop`.
 */
import { expect, test } from "vitest";
import { emptyProject } from "../../project/projectDocument.ts";
import { newTimelineItem } from "../../project/timelineItem.ts";
import { frameOf, movedCrop } from "./movedCrop.ts";

/**
 * The box measures 0.5 * 1000 by 0.25 * 2000, so 500 by 500 pixels.
 */
const film = { ...emptyProject, canvasWidth: 1000, canvasHeight: 2000 };
/** A wide picture in a square, half as wide as the film. */
const over = (rotation: number) =>
	newTimelineItem({
		clipId: "over",
		label: "",
		startSec: 0,
		durationSec: 1,
		fps: 30,
		sourceWidth: 2000,
		sourceHeight: 1000,
		isVideoOverlay: true,
		box: { posX: 0, posY: 0, sizeW: 0.5, sizeH: 0.25, rotation },
		canvasTransform: {
			...newTimelineItem({
				...{ clipId: "", label: "", startSec: 0, durationSec: 1, fps: 30 },
			}).canvasTransform,
			...{ cropLeft: 0.25, cropTop: 0, cropRight: 0.75, cropBottom: 1 },
		},
	});

test.each([
	["by a fifth of its frame", 0, { x: 0.1, y: 0 }, 0.15],
	["to its end and no further", 0, { x: 0.9, y: 0 }, 0],
	[
		"along with its frame where that is turned",
		Math.PI / 2,
		{ x: 0, y: 0.05 },
		0.15,
	],
])(
	"a finger moves the picture of a place over the film %s",
	(_, turn, by, left) => {
		const { aspect, motionIn } = frameOf(over(turn), film);
		// 0.1 of 1000 is 100 pixels, a fifth of the frame; 0.2 * 0.5 moves the left side from 0.25
		// to 0.15.
		const moved = movedCrop(over(turn), aspect, motionIn({ ...by, scale: 1 }));
		const { cropLeft, cropRight, cropTop, cropBottom } = moved.canvasTransform;
		expect(cropLeft).toBeCloseTo(left);
		expect(cropRight - cropLeft).toBeCloseTo(0.5);
		expect([cropTop, cropBottom]).toEqual([0, 1]);
	},
);
