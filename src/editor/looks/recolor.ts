import type { CubeLut } from "./cubeLut.ts";

/** Gives pixels the colours that a table has for them, mixed from the eight around each. */
export function recolor(pixels: Uint8ClampedArray, lut: CubeLut): void {
	const { size, data } = lut;
	const last = size - 1;
	const [green, blue] = [3 * size, 3 * size ** 2];
	const entry = (at: number) => data[at] as number;
	for (let at = 0; at < pixels.length; at += 4) {
		const r = ((pixels[at] as number) * last) / 255;
		const g = ((pixels[at + 1] as number) * last) / 255;
		const b = ((pixels[at + 2] as number) * last) / 255;
		const r0 = Math.min(r | 0, last - 1);
		const g0 = Math.min(g | 0, last - 1);
		const b0 = Math.min(b | 0, last - 1);
		const [toRed, toGreen, toBlue] = [r - r0, g - g0, b - b0];
		for (let channel = 0; channel < 3; channel++) {
			const corner = 3 * r0 + green * g0 + blue * b0 + channel;
			const along = (from: number) =>
				entry(from) + toRed * (entry(from + 3) - entry(from));
			const near = along(corner);
			const far = along(corner + blue);
			const low = near + toGreen * (along(corner + green) - near);
			const high = far + toGreen * (along(corner + green + blue) - far);
			pixels[at + channel] = 255 * (low + toBlue * (high - low));
		}
	}
}
