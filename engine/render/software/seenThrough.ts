import type { Matrix } from "../matrix.ts";

/** Places between pixels are numbers with 16 binary digits after the point … */
const digits = 16;
const one = 1 << digits;
/** … of which the first 12 say how much the pixels around them count. */
const whole = 1 << 12;

/**
 * Draws the planes of an I420 picture as they are seen through `view`, which leads from the
 * places of the drawn picture to those of the given one, as fractions.
 */
export function seenThrough(
	view: Matrix,
	from: Uint8Array,
	to: Uint8Array,
	width: number,
	height: number,
): void {
	const luma = width * height;
	const halfWidth = width / 2;
	const halfHeight = height / 2;
	drawPlane(view, from, to, 0, width, height);
	drawPlane(view, from, to, luma, halfWidth, halfHeight);
	drawPlane(view, from, to, luma + luma / 4, halfWidth, halfHeight);
}

function drawPlane(
	[a = 1, b = 0, , c = 0, d = 1, , e = 0, f = 0]: Matrix,
	from: Uint8Array,
	to: Uint8Array,
	start: number,
	width: number,
	height: number,
): void {
	const stepX = Math.round(a * one);
	const stepY = Math.round(((b * height) / width) * one);
	const lastX = ((width - 1) << digits) - 1;
	const lastY = ((height - 1) << digits) - 1;
	let at = start;
	for (let row = 0; row < height; row++) {
		const v = (row + 0.5) / height;
		const u = 0.5 / width;
		let x = Math.round(((a * u + c * v + e) * width - 0.5) * one);
		let y = Math.round(((b * u + d * v + f) * height - 0.5) * one);
		for (const end = at + width; at < end; at++, x += stepX, y += stepY) {
			const inX = Math.min(Math.max(0, x), lastX);
			const inY = Math.min(Math.max(0, y), lastY);
			const here = start + (inY >> digits) * width + (inX >> digits);
			const right = (inX & (one - 1)) >> 4;
			const below = (inY & (one - 1)) >> 4;
			const above =
				(from[here] as number) * (whole - right) +
				(from[here + 1] as number) * right;
			const under =
				(from[here + width] as number) * (whole - right) +
				(from[here + width + 1] as number) * right;
			to[at] =
				((above >> 4) * (whole - below) + (under >> 4) * below + (1 << 19)) >>
				20;
		}
	}
}
