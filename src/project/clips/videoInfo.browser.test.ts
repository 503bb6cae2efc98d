/*
 * Checks how a record gets its working size, and how it fares when stored, damaged and measured
 * again. Sizes depend on the module's pixel budget, so that is set before any test runs. What the
 * tests write lies under one folder, which is deleted after each of them.
 */
import { afterEach, beforeAll, expect, test, vi } from "vitest";
import {
	loadLocalFiles,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import {
	ensureVideoInfo,
	loadVideoInfo,
	saveVideoInfo,
	setProcessingPixelBudget,
	videoInfoForImage,
	videoInfoFromProbe,
	videoInfoIsComplete,
} from "./videoInfo.ts";

const path = "tests/info.json";
const probed = {
	realWidth: 4000,
	realHeight: 3000,
	videoType: "videoWithAudio",
	fps: 29.97,
	frameCount: 300,
	durationSec: 10.01,
	rotationDegrees: 90,
	codec: "hevc",
} as const;

beforeAll(async () => {
	setProcessingPixelBudget(1920 * 1080);
	await loadLocalFiles();
});
afterEach(() => deleteLocalFolder("tests"));

// 4000 x 3000 is 12,000,000 pixels against a budget of 2,073,600, so both sides are divided by
// about 2.4056. That gives 1662.8 x 1247.1, cut to 1662 x 1247, and a video's height goes down to
// the even 1246.
test.each([
	[4000, 3000, [1662, 1246], [1662, 1247]],
	[1920, 1080, [1920, 1080], [1920, 1080]],
	[641, 361, [640, 360], [641, 361]],
	[1, 1, [0, 0], [1, 1]],
])(
	"%i x %i is worked on at its size within the budget",
	(width, height, video, image) => {
		const size = (info: { processWidth: number; processHeight: number }) => [
			info.processWidth,
			info.processHeight,
		];
		const sized = { ...probed, realWidth: width, realHeight: height };
		expect(size(videoInfoFromProbe(sized))).toEqual(video);
		expect(size(videoInfoForImage(width, height))).toEqual(image);
		expect(videoInfoIsComplete(videoInfoFromProbe(sized))).toBe(width > 1);
	},
);

test("the record is stored and read; a damaged one is measured again", async () => {
	const info = videoInfoFromProbe(probed);
	await saveVideoInfo(info, path);
	const text = await (await openLocalFile(path)).text();
	expect(JSON.parse(text)).toMatchObject({
		videoType: "VideoTypes.videoWithAudio",
	});
	expect(text).not.toContain("isHDR");
	expect(await loadVideoInfo(path)).toEqual(info);

	// Without its prefix the type matches no known one, so loading throws. The first call below
	// then measures and stores, and the second reads what that stored.
	await writeLocalFile(path, text.replace("VideoTypes.", ""));
	await expect(loadVideoInfo(path)).rejects.toThrow(TypeError);
	const measure = vi.fn(async () => info);
	expect(await ensureVideoInfo(path, measure)).toEqual(info);
	expect(await ensureVideoInfo(path, measure)).toEqual(info);
	expect(measure).toHaveBeenCalledOnce();
});
