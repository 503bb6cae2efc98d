import { expect, test } from "vitest";
import {
	changeItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import { withFormat } from "../edits/canvasFormat.ts";
import { replacePicture } from "../edits/replaceMedia.ts";
import { cropClip, turnClip } from "../edits/reshapeClip.ts";
import { item, project } from "../timelineFixtures.ts";

/** A wide clip in an upright film. */
function filmWith(scale: number, positionX = 0): ProjectState {
	const transform = { positionX, positionY: 0, scale, rotation: 0 };
	const crop = { cropLeft: 0, cropTop: 0, cropRight: 1, cropBottom: 1 };
	const clip = item("clip_0", 0, 10, {
		...{ sourceWidth: 1920, sourceHeight: 1080 },
		canvasTransform: { ...transform, ...crop, mirrored: false },
		keyframes: {
			canvasPosX: [{ t: 1, v: positionX }],
			canvasScale: [{ t: 1, v: scale }],
			canvasRotation: [{ t: 1, v: 0 }],
		},
	});
	const canvas = { canvasWidth: 1080, canvasHeight: 1920 };
	return project({ videoClips: [clip] }, canvas);
}

type Change = (film: ProjectState) => ProjectState;

const square: Change = (film) => withFormat(film, "oneOne");
const wide: Change = (film) => withFormat(film, "original");
const upright: Change = (film) =>
	cropClip(film, "clip_0", { left: 0, top: 0, right: 81 / 256, bottom: 1 });
const other: Change = (film) =>
	replacePicture(film, "clip_0", {
		...{ version: 1, path: "", label: "", width: 1080, height: 1350 },
	});

const full = 256 / 81;

test.each<[string, Change, from: [number, number], to: [number, number]]>([
	["a square film", square, [full, 0], [16 / 9, 0]],
	["a film of its own shape", wide, [full, 0], [1, 0]],
	["a square film, seen closer", square, [2 * full, 0], [32 / 9, 0]],
	["a square film, beside its middle", square, [full, 0.4], [16 / 9, 0.225]],
	["a square film, at its edge", square, [full, 1.08], [16 / 9, 7 / 18]],
	["its film, cropped to that shape", upright, [full, 0], [1, 0]],
	["its film, as another photo", other, [full, 0], [64 / 45, 0]],
	["a square film but for a side", square, [full, 1.2], [16 / 9, 0.675]],
	// Nobody has asked for more.
	["a square film with free room beside it", square, [1, 0], [1, 0]],
	["a square film, moved by hand", square, [2, 0.3], [2, 0.3]],
])("a clip covers %s as it did the one before", (_, change, from, to) => {
	const clip = change(filmWith(...from)).videoClips[0];
	const { scale, positionX } = clip?.canvasTransform ?? {};
	expect([scale, positionX]).toEqual(to.map((value) => expect.closeTo(value)));
	const { canvasScale, canvasPosX } = clip?.keyframes ?? {};
	const keyed = [canvasScale?.[0]?.v, canvasPosX?.[0]?.v];
	expect(keyed).toEqual([scale, positionX]);
});

test("so does one that was turned on its side", () => {
	const standing = turnClip(square(filmWith(1)), "clip_0", 90);
	const covering = changeItem(standing, "clip_0", (clip) => ({
		...clip,
		canvasTransform: { ...clip.canvasTransform, scale: 16 / 9 },
		keyframes: {},
	}));
	const half = { left: 7 / 32, top: 0, right: 25 / 32, bottom: 1 };
	const cropped = cropClip(covering, "clip_0", half).videoClips[0];
	expect(cropped?.canvasTransform.scale).toBeCloseTo(1);
});
