import type { Colors } from "../../mask/colors.ts";
import { spreadColors } from "../../mask/spreadColors.ts";

/** Colours that differ by more than that from the sky beside them are hardly its own. */
const sameColor = 0.15;

/** How far each colour is from that of the sky beside it: more than 1 is hardly the same. */
export function awayFromSky(colors: Colors, sky: Float32Array): Float32Array {
	const beside = spreadColors(
		colors,
		sky.map((share) => Math.max(0, 4 * share - 3)),
	);
	return sky.map((_, at) => {
		const of = (name: "red" | "green" | "blue") =>
			(colors[name][at] as number) - (beside[name][at] as number);
		return (
			(of("red") ** 2 + of("green") ** 2 + of("blue") ** 2) / sameColor ** 2
		);
	});
}
