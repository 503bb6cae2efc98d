import type { Matrix } from "./matrix.ts";

/** How stored luma and colour differences, from 0 to 1, become red, green and blue. */
export interface YuvColors {
	/** Colour = `matrix` × (stored values - `offset`). */
	matrix: Matrix;
	offset: readonly [luma: number, blue: number, red: number];
}

/** Shares of red and blue in the luma, by the name of the colour matrix. */
const lumaWeights: Partial<Record<string, [red: number, blue: number]>> = {
	bt709: [0.2126, 0.0722],
	smpte170m: [0.299, 0.114],
	bt470bg: [0.299, 0.114],
	"bt2020-ncl": [0.2627, 0.0593],
};

/** Films that don't tell are taken for what films of their height mostly are. */
export function matrixOf(
	space: Pick<VideoColorSpace, "matrix">,
	height: number,
): string {
	return space.matrix ?? (height >= 720 ? "bt709" : "smpte170m");
}

/** How much red and blue count for how light a colour is. */
export const lumaWeightsOf = (matrix: string): [red: number, blue: number] =>
	lumaWeights[matrix] ?? [0.2126, 0.0722];

export function yuvColors(
	space: Pick<VideoColorSpace, "matrix" | "fullRange">,
	height: number,
): YuvColors {
	const [red, blue] = lumaWeightsOf(matrixOf(space, height));
	const green = 1 - red - blue;
	const luma = space.fullRange ? 1 : 255 / 219;
	const difference = space.fullRange ? 1 : 255 / 224;
	const toRed = 2 * (1 - red) * difference;
	const toBlue = 2 * (1 - blue) * difference;
	return {
		matrix: [
			...[luma, luma, luma],
			...[0, (-toBlue * blue) / green, toBlue],
			...[toRed, (-toRed * red) / green, 0],
		],
		offset: [space.fullRange ? 0 : 16 / 255, 128 / 255, 128 / 255],
	};
}

const widePrimaries = ["smpte432", "bt2020"];

/**
 * Whether a film's red, green and blue go further than those of common screens, as in some
 * phones' films. Only the browser translates them, where it draws them.
 */
export const isWide = ({ primaries }: Pick<VideoColorSpace, "primaries">) =>
	widePrimaries.includes(primaries ?? "");

/** Whether a picture's stored values mean the same colours as those of a drawn one. */
export function hasOutputColors({
	format,
	colorSpace,
	displayHeight,
}: VideoFrame): boolean {
	return (
		(format === "I420" || format === "NV12") &&
		!isWide(colorSpace) &&
		matrixOf(colorSpace, displayHeight) === "bt709" &&
		!colorSpace.fullRange
	);
}
