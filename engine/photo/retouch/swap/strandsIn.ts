import { boxBlur } from "../../../mask/boxBlur.ts";
import type { Size } from "../../../render/placement.ts";
import type { FaceFrame, Way } from "../face/faceFrame.ts";
import { between } from "./between.ts";

/** How much of each cell is full of fine lines: hair can have the colour of skin. */
export function strandsIn(
	lights: Float32Array,
	{ width, height }: Size,
): Float32Array {
	const around = boxBlur(lights, width, height, 2);
	return roughness(lights, { width, height }, (at) => around[at] as number).map(
		(rough) => between(rough, 0.026, 0.042),
	);
}

/** The same for lines that run down a face, as hair does before brows, which lie across. */
export function hangingStrandsIn(
	lights: Float32Array,
	{ axes: [across, down] }: FaceFrame,
	size: Size,
): Float32Array {
	const linesAcross = (way: Way) => {
		const far = Math.hypot(way[0], way[1]) / 2;
		const [x, y] = [Math.round(way[0] / far), Math.round(way[1] / far)];
		const step = y * size.width + x;
		const light = (at: number, own: number) => lights[at] ?? own;
		return roughness(lights, size, (at) => {
			const own = lights[at] as number;
			return (light(at + step, own) + light(at - step, own)) / 2;
		});
	};
	const lying = linesAcross(down);
	return linesAcross(across).map(
		(hanging, at) =>
			between(hanging, 0.025, 0.035) *
			between(hanging / Math.max(1e-3, lying[at] as number), 1.3, 1.7),
	);
}

/** How much the light of cells differs from what is expected there, in parts of it. */
function roughness(
	lights: Float32Array,
	{ width, height }: Size,
	expected: (at: number) => number,
): Float32Array {
	const differences = lights.map((light, at) => {
		const near = expected(at);
		return Math.abs(light - near) / Math.max(0.1, near);
	});
	return boxBlur(differences, width, height, 3);
}
