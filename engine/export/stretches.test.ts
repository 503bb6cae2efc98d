import { expect, test } from "vitest";
import type { MediaPool } from "../media/mediaPool.ts";
import type { EdlClip } from "../protocol/edl.ts";
import { testClip, testProject } from "../render/testProject.ts";
import { stretchStarts } from "./stretches.ts";

/** Every file has a key picture each `everySec` seconds. */
const pool = (everySec: number) =>
	({
		open: async () => ({
			nextKeyTime: async (sec: number) =>
				Math.ceil(sec / everySec - 1e-6) * everySec,
		}),
	}) as unknown as MediaPool;

const savedFilm = (clips: EdlClip[], frames: number) => ({
	project: testProject({ edl: { clips } }),
	format: { width: 1280, height: 720, fps: 30, bitrate: 5e6, frames },
	choice: new Map(),
});

test("divides the film where its videos have key pictures or clips begin", async () => {
	const clips = [
		testClip("a", { trimStartSec: 1, trimEndSec: 11 }),
		testClip("b", { trimEndSec: 20, offsetSec: 10, speedFactor: 2 }),
	];
	const starts = await stretchStarts(savedFilm(clips, 600), 2, pool(4));
	// Key pictures: of a at 3 and 7 seconds of the film, of b every 2 seconds from 10 on.
	expect(starts).toEqual([0, 90, 210, 300, 420, 540]);
});

test("key pictures that are far apart do not make a stretch long", async () => {
	const clips = [testClip("a", { trimEndSec: 600 })];
	const starts = await stretchStarts(savedFilm(clips, 18_000), 4, pool(1000));
	const lengths = starts.slice(1).map((start, i) => start - (starts[i] ?? 0));
	expect(Math.max(...lengths)).toBeLessThanOrEqual(300);
	expect(starts.length).toBeGreaterThan(100);
});
