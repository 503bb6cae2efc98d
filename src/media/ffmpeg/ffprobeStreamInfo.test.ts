/*
 * Tests how ffprobe's streams become a video record, with plain objects instead of files.
 */
import { beforeAll, expect, test, vi } from "vitest";
import { setProcessingPixelBudget } from "../../project/clips/videoInfo.ts";
import { videoInfoOfStreams } from "./ffprobeStreamInfo.ts";

// The session module would bring in the worker and the WebAssembly program, which these tests
// don't need.
vi.mock("./ffmpegSession.ts", () => ({}));

beforeAll(() => setProcessingPixelBudget(2560 * 1440));

const video = {
	codec_type: "video",
	width: 1920,
	height: 1080,
	duration: "10.0",
	r_frame_rate: "30/1",
};

// Given rotation, expected degrees, expected width: 450 % 360 is 90, which swaps 1920 and 1080.
test.each([
	[-90, 270, 1080],
	[450, 90, 1080],
	[180, 180, 1920],
	[undefined, 0, 1920],
])("a video turned by %s° stands upright", (rotation, degrees, width) => {
	const info = videoInfoOfStreams([
		{ ...video, side_data_list: [{}, { rotation }] },
		{ codec_type: "audio" },
	]);
	expect(info).toMatchObject({
		rotationDegrees: degrees,
		realWidth: width,
		videoType: "videoWithAudio",
		frameCount: 300,
	});
});

test("a frame rate that can't be told makes the record incomplete", () => {
	// 0 / 0 is NaN, which becomes -1.
	const info = videoInfoOfStreams([{ ...video, r_frame_rate: "0/0" }]);
	expect(info.fps).toBe(-1);
	expect(info.videoType).toBe("videoWithoutAudio");
});
