import { expect, test } from "vitest";
import { SoundQueue } from "./soundQueue.ts";

const block = (value: number, frames = 1000) =>
	[0, 1].map(() => new Float32Array(frames).fill(value)) as [
		Float32Array,
		Float32Array,
	];

function play(queue: SoundQueue, frames: number): number[] {
	const [left, right] = block(Number.NaN, frames);
	const filled = queue.read([left, right]);
	return [...left.subarray(0, filled)];
}

test.each<[string, number, number]>([
	["in the block that plays", 700, 700],
	["in a later block", 1500, 1500],
	["before what was played already", 300, 500],
])("other sound comes in softly %s", (_, from, heardFrom) => {
	const queue = new SoundQueue();
	queue.push(block(1));
	queue.push(block(1));
	play(queue, 500);
	queue.replaceFrom(from, block(0, 1400));
	queue.push(block(0));
	const heard = play(queue, 4000);
	expect(queue.played).toBe(from + 1400 + 1000);
	const at = (frame: number) => heard[frame - 500] as number;
	expect(at(heardFrom)).toBe(1);
	expect(at(heardFrom + 240)).toBeCloseTo(0.5, 1);
	expect(at(heardFrom + 481)).toBe(0);
	// No step that would click.
	for (const [n, value] of heard.entries())
		expect(Math.abs(value - (heard[n - 1] ?? value))).toBeLessThan(0.01);
});
