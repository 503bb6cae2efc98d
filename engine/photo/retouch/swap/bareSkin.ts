import type { Size } from "../../../render/placement.ts";
import type { Lab } from "../labColors.ts";
import { between } from "./between.ts";
import { farLight, skinTones, type Tones } from "./skinTones.ts";

/** How much each cell looks like this skin, in the light that falls there. */
export function bareSkin(
	tones: Tones,
	skin: Lab,
	shape: Float32Array,
	size: Size,
): Float32Array {
	const [lights, reds, yellows] = tones;
	const likeSkin = (light: Float32Array, dark: number, bright: number) =>
		lights.map((own, at) => {
			const lit = own / (light[at] as number);
			// Colours fade with the light.
			const share = own / skin[0];
			const far = Math.hypot(
				(reds[at] as number) - skin[1] * share,
				(yellows[at] as number) - skin[2] * share,
			);
			return (
				between(lit, dark - 0.1, dark + 0.1) *
				(1 - between(lit, bright - 0.08, bright + 0.08)) *
				(1 - between(far, 0.045, 0.08))
			);
		});
	const roughly = likeSkin(
		new Float32Array(lights.length).fill(skin[0]),
		0.55,
		1.35,
	).map((share, at) => share * (shape[at] as number));
	const [light] = skinTones([lights, reds, yellows], roughly, size, farLight);
	// Where skin shines it is still skin; blond hair as bright is known by its strands.
	return likeSkin(light, 0.78, 1.45);
}
