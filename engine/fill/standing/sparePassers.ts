import { boxBlur } from "../../mask/boxBlur.ts";
import type { Size } from "../../render/placement.ts";

/** Colours that differ by so much are something else; those that differ by less, in part. */
const differentLevels = 45;
const alikeLevels = 25;
const gettingUsed = 0.4;

/**
 * Leaves what passes before a thing that stays in its place: of its filling, only those pixels are
 * seen where the picture still shows the thing. Gives how much of it is hidden, from 0 to 1.
 */
export function sparePassers(
	filling: ImageData,
	now: ImageData,
	look: ImageData,
): number {
	const { width, height }: Size = filling;
	const light = [0, 1, 2].map((part) => lighterBy(now.data, look.data, part));
	const passes = new Float32Array(width * height);
	for (let at = 0; at < passes.length; at++) {
		let most = 0;
		for (let part = 0; part < 3; part++) {
			const change =
				(now.data[at * 4 + part] as number) -
				(look.data[at * 4 + part] as number) -
				(light[part] as number);
			most = Math.max(most, Math.abs(change));
		}
		passes[at] = Math.min(
			1,
			Math.max(0, (most - alikeLevels) / (differentLevels - alikeLevels)),
		);
	}
	let [hidden, all] = [0, 0];
	for (const [at, share] of passes.entries()) {
		if ((filling.data[at * 4 + 3] as number) < 128) continue;
		all++;
		hidden += share;
	}
	// Light changes slowly.
	for (const [at, share] of passes.entries())
		for (let color = at * 4; !share && color < at * 4 + 3; color++)
			(look.data[color] as number) +=
				gettingUsed *
				((now.data[color] as number) - (look.data[color] as number));
	const near = boxBlur(passes, width, height, 1);
	for (let at = 0; at < passes.length; at++)
		(filling.data[at * 4 + 3] as number) *= 1 - (near[at] as number);
	return hidden / (all || 1);
}

/** Of most pixels. */
function lighterBy(
	now: Uint8ClampedArray,
	look: Uint8ClampedArray,
	part: number,
): number {
	const changes: number[] = [];
	for (let at = part; at < now.length; at += 28)
		changes.push((now[at] as number) - (look[at] as number));
	const middle = changes.sort((a, b) => a - b)[changes.length >> 1] ?? 0;
	return Math.abs(middle) < alikeLevels ? middle : 0;
}
