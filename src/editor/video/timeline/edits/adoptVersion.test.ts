import { expect, test } from "vitest";
import {
	setProcessingPixelBudget,
	videoInfoFromProbe,
} from "../../../../project/clips/videoInfo.ts";
import { emptyProject } from "../../../../project/projectDocument.ts";
import {
	identityTransform,
	newTimelineItem,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { adoptVersion } from "./adoptVersion.ts";

setProcessingPixelBudget(1920 * 1080);

const clip = newTimelineItem({
	clipId: "clip_0",
	label: "a.mp4",
	startSec: 0,
	fps: 30,
	// Two seconds in, six seconds long, twice as fast.
	durationSec: 3,
	trimStartSec: 2,
	contentDurationSec: 10,
	speedFactor: 2,
	sourceWidth: 1920,
	sourceHeight: 1080,
	canvasTransform: { ...identityTransform, cropLeft: 0.2 },
});
const next = { ...clip, clipId: "clip_1", startSec: 3 };
const ramp = [
	{ sourceEndSec: 2, speed: 1 },
	{ sourceEndSec: 6, speed: 4 },
];

const infoOf = (
	durationSec: number,
	[realWidth, realHeight]: readonly [number, number],
) =>
	videoInfoFromProbe({
		realWidth,
		realHeight,
		durationSec,
		fps: 60,
		rotationDegrees: 0,
		frameCount: 60 * durationSec,
		videoType: "videoWithAudio",
	});

function adopted(
	durationSec: number,
	size: [number, number] = [1920, 1080],
	change: Partial<TimelineItem> = {},
) {
	const info = infoOf(durationSec, size);
	const project = {
		...emptyProject,
		videoClips: [{ ...clip, ...change }, next],
	};
	const version = { version: 4, path: "video.mp4", info };
	return adoptVersion(project, { ...version, clipId: "clip_0" }).videoClips;
}

test("a version of the same length and size leaves cuts and crops as they are", () => {
	const [first, second] = adopted(10.04);
	expect(first).toMatchObject({
		activeVersion: 4,
		thumbnailVersion: 4,
		fps: 60,
		trimStartSec: 2,
		durationSec: 3,
		speedFactor: 2,
		canvasTransform: { cropLeft: 0.2 },
	});
	expect(second).toEqual(next);
});

test("one of another length is shown whole, and what follows moves along", () => {
	const [first, second] = adopted(8);
	expect(first).toMatchObject({ trimStartSec: 0, durationSec: 4 });
	expect(second?.startSec).toBe(4);
	// Each speed stays on its content: four seconds at 1×, then four at 4×.
	const [ramped] = adopted(8, undefined, { speedSegments: ramp });
	expect(ramped).toMatchObject({ trimStartSec: 0, durationSec: 5 });
});

test("a larger one stays cropped, one of another shape does not", () => {
	const [larger] = adopted(10, [3840, 2160]);
	expect(larger?.canvasTransform.cropLeft).toBe(0.2);
	const [first] = adopted(10, [1080, 1920]);
	expect(first).toMatchObject({ sourceWidth: 1080, sourceHeight: 1920 });
	expect(first?.canvasTransform).toEqual(identityTransform);
});

test.each([
	["a small film", "of its size", [854, 480], [1708, 960]],
	["a small photo", "of its size", [854, 480], [1708, 960]],
	["a small film", "that was cropped", [427, 480], [854, 960]],
	["a small film", "that is larger", [1920, 1080], [1920, 1080]],
] as const)(
	"%s that comes back larger takes a project %s along",
	(kind, _, [canvasWidth, canvasHeight], size) => {
		const isImage = kind === "a small photo";
		const small = { ...clip, isImage, sourceWidth: 854, sourceHeight: 480 };
		const film = { ...emptyProject, canvasWidth, canvasHeight };
		const enhanced = adoptVersion(
			{ ...film, videoClips: [small] },
			{
				...{ clipId: "clip_0", version: 1 },
				path: isImage ? "image.png" : "video.mp4",
				info: infoOf(10, [1708, 960]),
			},
		);
		expect([enhanced.canvasWidth, enhanced.canvasHeight]).toEqual(size);
	},
);
