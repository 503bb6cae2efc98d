import { boxBlur } from "../../../mask/boxBlur.ts";
import type { Size } from "../../../render/placement.ts";
import { between } from "./between.ts";

/** How much of each cell is full of fine lines: hair can have the colour of skin. */
export function strandsIn(
	lights: Float32Array,
	{ width, height }: Size,
): Float32Array {
	const around = boxBlur(lights, width, height, 2);
	const lines = lights.map((light, at) => {
		const near = around[at] as number;
		return Math.abs(light - near) / Math.max(0.1, near);
	});
	return boxBlur(lines, width, height, 3).map((rough) =>
		between(rough, 0.026, 0.042),
	);
}
