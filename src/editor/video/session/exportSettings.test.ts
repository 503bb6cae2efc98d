import { expect, test } from "vitest";
import { audioBitrate, exportSize } from "./exportSettings.ts";

test.each([
	["p1080", 1080, 1920, 1080, 1920],
	["p1080", 720, 1280, 720, 1280],
	["k2", 1000, 1000, 1000, 1000],
	["p720", 1921, 1080, 1282, 720],
	["p720", 1080, 1920, 720, 1280],
	["p480", 1921.4, 1081, 854, 480],
	["p1080", 30_000, 400, 4096, 54],
	["p1080", 2, 1998, 16, 1998],
] as const)("%s of a %i × %i canvas", (resolution, w, h, width, height) => {
	expect(exportSize(resolution, { width: w, height: h })).toEqual({
		width,
		height,
	});
});

test("sound is as good as the picture", () => {
	expect([5, 10, 20, 50, 100].map(audioBitrate)).toEqual([
		96_000, 96_000, 128_000, 192_000, 256_000,
	]);
});
