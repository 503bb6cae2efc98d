import { expect, test } from "vitest";
import { setProcessingPixelBudget } from "../../../../project/clips/videoInfo.ts";
import {
	emptyProject,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import { newTimelineItem } from "../../../../project/timelineItem.ts";
import { formatOf, withFormat, withRoomFor } from "./canvasFormat.ts";
import { turnClip } from "./reshapeClip.ts";

const span = { label: "", startSec: 0, durationSec: 2, fps: 25 };
const film: ProjectState = {
	...emptyProject,
	canvasWidth: 1920,
	canvasHeight: 1080,
	videoClips: [
		newTimelineItem({
			...span,
			clipId: "clip_0",
			sourceWidth: 3840,
			sourceHeight: 2160,
		}),
	],
	textClips: [
		newTimelineItem({
			...span,
			clipId: "overlay_0",
			box: { posX: 0.4, posY: 0.45, sizeW: 0.2, sizeH: 0.1, rotation: 0 },
			keyframes: {
				posY: [
					{ t: 0, v: 0.45, e: "linear" },
					{ t: 1, v: 0.8, e: "linear" },
				],
			},
		}),
	],
};

test.each([
	["oneOne", 1080, 1080],
	["fourFive", 1080, 1350],
	["nineSixteen", 1080, 1920],
	["fourThree", 1440, 1080],
	["threeTwo", 1620, 1080],
	["original", 1920, 1080],
] as const)(
	"a film in %s is %i × %i, and leads back",
	(format, width, height) => {
		const changed = withFormat(film, format);
		expect([changed.canvasWidth, changed.canvasHeight]).toEqual([
			width,
			height,
		]);
		expect(formatOf(changed)).toBe(format);
		const back = withFormat(changed, "original");
		expect([back.canvasWidth, back.canvasHeight]).toEqual([1920, 1080]);
		expect(back.textClips[0]?.box.sizeH).toBeCloseTo(0.1);
	},
);

test("the original format of a film that was turned upright is upright", () => {
	const turned = turnClip(film, "clip_0", 90);
	expect(formatOf(turned)).toBe("sixteenNine");
	const upright = withFormat(turned, "original");
	expect([upright.canvasWidth, upright.canvasHeight]).toEqual([1080, 1920]);
	expect(upright.videoClips[0]?.canvasTransform.scale).toBeCloseTo(16 / 9);
});

test("what lies over the film keeps its shape and its middle, at every keyframe", () => {
	const text = withFormat(film, "nineSixteen").textClips[0];
	expect(text?.box).toMatchObject({ posX: 0.4, sizeW: 0.2 });
	expect(text?.box.sizeH).toBeCloseTo(0.0316, 4);
	expect(text?.box.posY).toBeCloseTo(0.4842, 4);
	const places = text?.keyframes.posY?.map(({ v }) => v.toFixed(4));
	expect(places).toEqual(["0.4842", "0.8342"]);
});

test.each([
	["a better video", [640, 480], [1920, 1080], [1440, 1080]],
	["one of nearly its shape", [854, 480], [1920, 1080], [1920, 1080]],
	["an upright one", [640, 480], [1080, 1920], [1440, 1080]],
	[
		"one beyond what the phone works on",
		[854, 480],
		[3840, 2160],
		[2560, 1440],
	],
	["a smaller one", [1920, 1080], [1280, 720], [1920, 1080]],
	["a photo", [1280, 720], [6000, 4000], [1280, 720], true],
] as const)(
	"a film makes room for %s",
	(_, from, added, to, isImage?: boolean) => {
		setProcessingPixelBudget(2560 * 1440);
		const [canvasWidth, canvasHeight] = from;
		const [sourceWidth, sourceHeight] = added;
		const clip = newTimelineItem({
			...span,
			clipId: "clip_1",
			sourceWidth,
			sourceHeight,
			isImage,
		});
		const grown = withRoomFor({ ...film, canvasWidth, canvasHeight }, [clip]);
		expect([grown.canvasWidth, grown.canvasHeight]).toEqual(to);
	},
);

test.each([
	["a large one", [4000, 3000], [1440, 1080]],
	["an upright one", [3000, 4000], [1440, 1080]],
	["one as small", [600, 800], [800, 600]],
] as const)(
	"a film that began with a small photo is sharp enough for %s",
	(_, [sourceWidth, sourceHeight], size) => {
		const photo = (sourceWidth: number, sourceHeight: number) =>
			newTimelineItem({
				...{ ...span, clipId: "", isImage: true },
				...{ sourceWidth, sourceHeight },
			});
		const canvas = { canvasWidth: 800, canvasHeight: 600 };
		const small = { ...film, ...canvas, videoClips: [photo(800, 600)] };
		const grown = withRoomFor(small, [photo(sourceWidth, sourceHeight)]);
		expect([grown.canvasWidth, grown.canvasHeight]).toEqual(size);
	},
);
