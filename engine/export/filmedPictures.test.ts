import { expect, test } from "vitest";
import type { MediaPool } from "../media/mediaPool.ts";
import { testClip, testProject } from "../render/testProject.ts";
import { FilmedPictures } from "./filmedPictures.ts";

/** As phones film: each picture up to a tenth of its length early or late. */
const filmedAt = (fps: number, count: number) =>
	Float64Array.from(
		{ length: count },
		(_, i) => (i + 0.1 * Math.sin(i * i)) / fps,
	);

/** How many pictures further each saved picture is than the one before it. */
async function steps(
	times: Float64Array,
	fps: number,
	cuts: readonly (readonly [from: number, to: number])[],
	speedFactor = 1,
) {
	let offsetSec = 0;
	const clips = cuts.map(([trimStartSec, trimEndSec], index) => {
		const clip = testClip(`${index}`, {
			path: "/film.mp4",
			trimStartSec,
			trimEndSec,
			offsetSec,
			speedFactor,
		});
		offsetSec += (trimEndSec - trimStartSec) / speedFactor;
		return clip;
	});
	const pool = { open: async () => ({ pictureTimes: async () => times }) };
	const filmed = await FilmedPictures.of(
		testProject({ edl: { clips } }),
		pool as unknown as MediaPool,
	);
	const rate = filmed.rateNear(fps);
	const choice = filmed.choose(rate);
	const shown = clips.flatMap(({ clipId }) =>
		Array.from(choice.get(clipId)?.sourceSec ?? [], (sec) =>
			times.findLastIndex((time) => time <= sec),
		),
	);
	const counts: Record<number, number> = {};
	for (const [i, picture] of shown.slice(1).entries()) {
		const step = picture - (shown[i] as number);
		counts[step] = (counts[step] ?? 0) + 1;
	}
	return { rate, counts };
}

test.each([
	// Filmed, saved, from …, how fast; then the saved rate and the steps.
	[30, 30, 0, 1, 30, { 1: 599 }],
	// Where the saved pictures begin just between two filmed ones.
	[30, 30, 0.5 / 30, 1, 30, { 1: 598 }],
	[30000 / 1001, 30, 0, 1, 30000 / 1001, { 1: 599 }],
	[29.87, 30, 1 / 3, 1, expect.closeTo(29.87, 2), { 1: 589 }],
	[24, 25, 0, 1, 24, { 1: 599 }],
	[24, 60, 0, 1, 60, { 0: 900, 1: 599 }],
	[30, 30, 0, 1.03, 30, { 1: 565, 2: 17 }],
	[120, 60, 0.25 / 60, 1, 60, { 2: 299 }],
	[120, 30, 0, 0.25, 30, { 1: 599 }],
	[60, 30, 0, 0.25, 30, { 0: 600, 1: 599 }],
])(
	"a film with %d pictures a second, saved with %d from %d s on at %d ×, moves evenly",
	async (filmed, saved, from, speed, rate, counts) => {
		const times = filmedAt(filmed, 600);
		const found = await steps(times, saved, [[from, 600 / filmed]], speed);
		expect(found).toEqual({ rate, counts });
	},
);

test("a split can't be seen, a pause stays, and a cut shows nothing beyond it", async () => {
	const times = filmedAt(30, 300);
	const split = [
		[0.51 / 30, 3.333],
		[3.333, 10],
	] as const;
	expect((await steps(times, 30, split)).counts).toEqual({ 1: 298 });

	const paused = times.map((time, i) => (i < 100 ? time : time + 0.5));
	const { counts } = await steps(paused, 30, [[0, 10.5]]);
	expect(counts).toEqual({ 0: 15, 1: 299 });

	// The scene changes at picture 100, which came early.
	times[100] = 100 / 30 - 0.003;
	const cut = await steps(times, 30, [
		[2, 100 / 30],
		[5, 6],
	]);
	expect(cut.counts).toEqual({ 1: 68, 51: 1 });
});
