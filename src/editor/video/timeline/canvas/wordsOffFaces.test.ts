/*
 * Runs `wordsOffFaces` on small films and reads back where the texts lie afterwards. `placeOf`
 * builds a film of two clips, 0 to 2 s and 2 to 4 s: the faces it is given are in the first, while
 * the second shows one at 0.17. Words of 2 s from the start meet just the first clip, longer ones
 * the second too. Heights are shares of the canvas, counted from its top.
 */
import { expect, test } from "vitest";
import {
	emptyProject,
	type ProjectDocument,
} from "../../../../project/projectDocument.ts";
import {
	identityTransform,
	newTimelineItem,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { wordsOffFaces } from "./wordsOffFaces.ts";

const item = (clipId: string, values: Partial<TimelineItem> = {}) =>
	newTimelineItem({
		...{ clipId, label: "", startSec: 0, durationSec: 2, fps: 30 },
		...{ trimStartSec: 0, contentDurationSec: 2, contentOffsetSec: 0 },
		...values,
	});
const box = (middle: number, sizeH = 0.25) => ({
	...{ posX: 0.05, posY: middle - sizeH / 2, sizeW: 0.9, sizeH, rotation: 0 },
});
const words = (middle: number, values: Partial<TimelineItem> = {}) =>
	item("words", {
		...{ box: box(middle), lottieAssetPath: "pop.json", ...values },
	});
/**
 * Across, a face lies wholly within what the words cover, so the height alone decides whether they
 * meet.
 */
const face = (middle: number, height = 0.12) => ({
	...{ x: 0.4, y: middle - height / 2, width: 0.2, height },
});

/** The middle of the first text, from 0 at the top to 1. */
async function placeOf(
	texts: TimelineItem[],
	faces: ReturnType<typeof face>[],
	clip: Partial<TimelineItem> = {},
): Promise<number> {
	const film = {
		...emptyProject,
		textClips: texts,
		videoClips: [item("clip", clip), item("later", { startSec: 2 })],
	} as unknown as ProjectDocument;
	const { textClips } = await wordsOffFaces(film, async ({ clipId }) =>
		clipId === "clip" ? faces : [face(0.17)],
	);
	const { posY, sizeH } = (textClips[0] as TimelineItem).box;
	return posY + sizeH / 2;
}

test("words stay where they cover nobody, also when somebody comes later", async () => {
	expect(await placeOf([words(0.17)], [])).toBeCloseTo(0.17);
	expect(await placeOf([words(0.17)], [face(0.6)])).toBeCloseTo(0.17);
});

test.each<[string, number, ReturnType<typeof face>[], Partial<TimelineItem>]>([
	["high up", 0.17, [face(0.2)], {}],
	["low", 0.8, [face(0.75)], {}],
	["high and low", 0.17, [face(0.17), face(0.85)], {}],
	[
		"in the part that is seen",
		0.17,
		[face(0.6, 0.06)],
		{ canvasTransform: { ...identityTransform, cropTop: 0.5 } },
	],
	[
		"where the picture has moved to",
		0.8,
		[face(0.6)],
		{ canvasTransform: { ...identityTransform, scale: 1.6 } },
	],
])("words keep off a face %s", async (_, middle, faces, clip) => {
	const place = await placeOf([words(middle)], faces, clip);
	const { scale = 1, cropTop = 0 } = clip.canvasTransform ?? {};
	for (const { y, height } of faces) {
		// The middle of the face as the canvas shows it: cropped first, then enlarged around 0.5.
		// With `cropTop` 0.5 a face at 0.6 is seen at 0.2, with scale 1.6 at 0.66.
		const seen =
			0.5 + ((y + height / 2 - cropTop) / (1 - cropTop) - 0.5) * scale;
		const half = (height / (1 - cropTop)) * (scale / 2);
		expect(Math.abs(place - seen)).toBeGreaterThan(half + 0.72 * 0.125);
	}
	expect(place).toBeGreaterThan(0.1);
	expect(place).toBeLessThan(0.9);
});

test("who is only passed over to as the words go counts little", async () => {
	// The words are with the first clip for 2 of 2.5 s and with the later one for 0.5 s, so faces
	// weigh 0.8 and 0.2.
	const long = { startSec: 0, durationSec: 2.5 };
	const place = await placeOf([words(0.5, long)], [face(0.85, 0.2)]);
	expect(place).toBeCloseTo(0.5);
	// Of the later clip.
	expect(await placeOf([words(0.17, long)], [face(0.6, 0.9)])).toBeLessThan(
		0.25,
	);
});

test("words that make room cover nothing else that lies over the film", async () => {
	// The sticker covers 0.73 to 0.93, just where the words would go: the opposite of 0.17 is
	// 0.83.
	const sticker = item("sticker", { box: box(0.83, 0.2) });
	const place = await placeOf([words(0.17), sticker], [face(0.17)]);
	expect(place).toBeLessThan(0.83 - 0.1 - 0.72 * 0.125 + 0.01);
	expect(place).toBeGreaterThan(0.3);
});

test("other words stay when something else is put into one clip", async () => {
	const late = words(0.17, { clipId: "late", startSec: 2 });
	const film = {
		...{ videoClips: [item("clip"), item("later", { startSec: 2 })] },
		...{ videoOverlayClips: [], textClips: [words(0.17), late] },
	};
	const { textClips } = await wordsOffFaces(
		film,
		async () => [face(0.17)],
		"later",
	);
	// Compared by identity: a text that isn't seen with "later" has to come back as the same
	// object, not as an equal copy.
	expect(textClips.map((text, at) => text === film.textClips[at])).toEqual([
		true,
		false,
	]);
});
