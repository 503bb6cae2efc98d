import { expect, test } from "vitest";
import { makeVideo } from "../media/testVideo.ts";
import { WaveformReader } from "./waveformReader.ts";

test("pieces of a sound are measured where they lie, as loud as they are", async () => {
	const video = await makeVideo({ seconds: 4 });
	const reader = new WaveformReader(async () => video);
	expect(await reader.duration("")).toBeCloseTo(4, 1);
	const whole = await reader.levels("", 0, 4, 50);
	expect(whole.upper).toHaveLength(200);
	// Each second begins with 0.05 s of a tone at half of full scale.
	expect(whole.peak).toBeCloseTo(0.5, 1);
	const loud = [...whole.upper.entries()].filter(([, level]) => level > 0.85);
	expect(new Set(loud.map(([step]) => Math.round(step / 50)))).toEqual(
		new Set([0, 1, 2, 3]),
	);
	expect(loud.every(([step]) => step % 50 < 4 || step % 50 > 48)).toBe(true);

	const piece = await reader.levels("", 2, 3, 50);
	for (const step of [0, 1])
		expect(piece.upper[step]).toBeCloseTo(whole.upper[100 + step] ?? 0, 1);
	expect(piece.upper[25]).toBeLessThan(0.5);
});

test("sounds that are asked for at once are all measured", async () => {
	const video = await makeVideo({ seconds: 4 });
	const reader = new WaveformReader(async () => video);
	const measured = await Promise.all(
		["a", "b", "c", "a"].map((path) => reader.levels(path, 0, 4, 50)),
	);
	for (const { peak } of measured) expect(peak).toBeCloseTo(0.5, 1);
});
