import { boxBlur } from "../../../mask/boxBlur.ts";
import type { Size } from "../../../render/placement.ts";

/**
 * What hangs into a face from outside, such as hair: no bare skin, from its edge on, but not
 * as far as its middle, where brows and eyes are no skin either.
 */
export function hairOver(
	face: Float32Array,
	middle: Float32Array,
	bare: Float32Array,
	{ width, height }: Size,
): Float32Array {
	// Skin between strands lies behind them, too.
	const around = boxBlur(bare, width, height, 2);
	const hair = new Float32Array(bare.length);
	const isHair = (at: number) =>
		(around[at] as number) < 0.7 && (middle[at] as number) < 0.5;
	const found: number[] = [];
	const visit = (at: number) => {
		if (hair[at] || !isHair(at)) return;
		hair[at] = 1;
		found.push(at);
	};
	for (const [at, share] of face.entries()) if (share < 0.05) visit(at);
	for (let next = found.pop(); next !== undefined; next = found.pop()) {
		const column = next % width;
		if (column) visit(next - 1);
		if (column < width - 1) visit(next + 1);
		if (next >= width) visit(next - width);
		if (next + width < bare.length) visit(next + width);
	}
	return hair;
}
