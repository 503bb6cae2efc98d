import { boxBlur } from "../../mask/boxBlur.ts";
import { spreadColors } from "../hole/spreadColors.ts";
import { levelOf, type Raster } from "../raster.ts";

/** So far around a place its surroundings tell whether they are as they were, in pixels. */
const surroundingsPixels = 12;
/** By so many levels of 255 they have changed. */
const changedLevels = 9;
const rounds = 40;
/** Less of what lies around a place tells little. */
const leastShareAround = 0.05;

/**
 * Letters are thin: where the film goes on behind them, what lies right beside them now tells
 * more than what once fitted there. `known` is the picture for which `filled` was found.
 */
export function blendIn(
	filled: Raster,
	known: Uint8ClampedArray,
	hole: Uint8Array,
): void {
	const { width, height, data } = filled;
	const changes = new Float32Array(hole.length);
	const seen = new Float32Array(hole.length);
	for (let at = 0; at < hole.length; at++) {
		if (hole[at]) continue;
		seen[at] = 1;
		const difference =
			Math.abs((data[at * 4] as number) - (known[at * 4] as number)) +
			Math.abs((data[at * 4 + 1] as number) - (known[at * 4 + 1] as number)) +
			Math.abs((data[at * 4 + 2] as number) - (known[at * 4 + 2] as number));
		changes[at] = difference > 3 * changedLevels ? 1 : 0;
	}
	const near = boxBlur(changes, width, height, surroundingsPixels);
	const all = boxBlur(seen, width, height, surroundingsPixels);
	// Deep inside the hole nothing near tells: there it is as everywhere.
	const sum = (values: Float32Array) => values.reduce((a, b) => a + b, 0);
	const everywhere = sum(changes) / (sum(seen) || 1);
	const smooth = levelOf({ width, height, data: data.slice() }, hole);
	spreadColors(smooth);
	relax(smooth.data, smooth.missing, width);
	for (const at of smooth.missing) {
		const share =
			((near[at] as number) + leastShareAround * everywhere) /
			((all[at] as number) + leastShareAround);
		const part = Math.min(1, Math.max(0, 8 * share - 0.4));
		for (let color = at * 4; color < at * 4 + 3; color++) {
			const patch = data[color] as number;
			data[color] = patch + part * ((smooth.data[color] as number) - patch);
		}
	}
}

/** Lets colours run evenly from edge to edge. */
function relax(
	data: Uint8ClampedArray,
	missing: ArrayLike<number>,
	width: number,
): void {
	const values = Float32Array.from(data);
	const [row, last] = [width * 4, values.length];
	for (let round = 0; round < rounds; round++)
		for (let i = 0; i < missing.length; i++) {
			// To and fro, so that no side is favoured.
			const at = missing[round % 2 ? missing.length - 1 - i : i] as number;
			const first = at * 4;
			if (first < row || first + row + 4 > last) continue;
			for (let color = first; color < first + 3; color++)
				values[color] =
					((values[color - 4] as number) +
						(values[color + 4] as number) +
						(values[color - row] as number) +
						(values[color + row] as number)) /
					4;
		}
	data.set(values);
}
